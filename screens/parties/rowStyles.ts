import { themed } from '@/ui/theme/useStyles';

/** Shared styles of the rows in lists of parties, groups and points. */
export const partyRowStyles = themed(({ colors, fontWeight, radius, space }) => ({
  avatar: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.full,
    backgroundColor: colors.primarySoft,
  },
  square: { borderRadius: radius.sm },
  letters: { color: colors.onPrimarySoft, fontWeight: fontWeight.semibold },
  texts: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  name: { flexShrink: 1, fontWeight: fontWeight.semibold },
  figures: { alignItems: 'flex-end' },
  figure: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  gained: { color: colors.success },
  lost: { color: colors.danger },
}));
