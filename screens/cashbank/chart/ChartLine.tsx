import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { type ChartRow, sectionLabel } from '@/features/cashbank/chart/chartRows';
import { Touchable } from '@/ui/controls/Touchable';
import type { RowPlace } from '@/ui/lists/List';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const icons = { section: 'layers', group: 'layers', ledger: 'book-open', party: 'contact', bank: 'landmark' } as const;

const ICON = 18;

const lineStyles = themed(({ colors, fontSize, fontWeight, space }) => ({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[2],
    minHeight: 56,
    paddingVertical: space[1],
    paddingRight: space[2],
    backgroundColor: colors.surface,
  },
  // On a phone, a long amount wraps below the name. Otherwise the name would be cut to a few letters.
  tight: { flexWrap: 'wrap', alignContent: 'center', gap: space[1] },
  tinted: { backgroundColor: colors.surfaceMuted },
  chevron: { width: ICON },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 72 },
  figures: { flexDirection: 'row', alignItems: 'center', gap: space[1], marginLeft: 'auto' },
  strong: { fontWeight: fontWeight.semibold },
  small: { fontSize: fontSize.sm },
  large: { fontSize: fontSize.lg },
  side: { minWidth: 28, textAlign: 'center' },
  dr: { color: colors.receivable },
  cr: { color: colors.payable },
  zero: {},
}));

interface ChartLineProps {
  readonly row: ChartRow;
  readonly place: RowPlace;
  readonly canManage: boolean;
  readonly onToggle: (key: string) => void;
  /** Called with the ledger's code. */
  readonly onEdit: (code: string) => void;
}

/** A row in the chart of accounts: a section, group, ledger, party or bank account. */
export function ChartLine({ row, place, canManage, onToggle, onEdit }: ChartLineProps) {
  const styles = useStyles(lineStyles);
  const edge = useRowEdge(place.first, place.last);
  const { colors, space } = useTheme();
  const t = useT();
  // Rows are indented by their level. On a phone, a deep level leaves no room for the icon beside the name.
  const narrow = useLayoutClass() === 'compact';
  const { kind, balance, hasChildren, expanded, displayCode } = row;
  const section = kind === 'section';
  const heading = section || kind === 'group';
  const name = section ? t(sectionLabel(row.ref)) : row.name;
  const editable = kind === 'ledger' && !row.system && canManage;
  const counted = kind === 'group' && !expanded && (hasChildren || displayCode !== '');
  const below = [displayCode, counted && t('acc_childCount', { count: row.childCount })].filter(Boolean).join(' · ');
  const frame = [
    styles.line,
    narrow && styles.tight,
    { paddingLeft: space[2] + row.depth * (narrow ? space[2] : space[4]) },
    section && styles.tinted,
  ];

  const content = (
    <>
      <View style={styles.chevron}>
        {hasChildren && <Icon name={expanded ? 'chevron-down' : 'chevron-right'} size={ICON} />}
      </View>
      {!narrow && <Icon name={icons[kind]} size={ICON} color={heading ? colors.primary : colors.textSubtle} />}
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[heading && styles.strong, narrow && !section && styles.small]}>
          {name}
        </Text>
        {row.note && <Text variant="caption">{t(row.note)}</Text>}
        {below !== '' && (
          <Text variant="caption" numberOfLines={1}>
            {below}
          </Text>
        )}
      </View>
      <View style={styles.figures}>
        {row.system && !section && <Icon name="lock" size={14} color={colors.textSubtle} />}
        <AmountText
          value={balance?.value ?? null}
          size={narrow && !section ? 'sm' : 'md'}
          tone={balance?.side === 'zero' ? 'muted' : 'plain'}
          style={[heading && styles.strong, section && !narrow && styles.large]}
        />
        <Text variant="caption" style={[styles.side, balance && styles[balance.side]]}>
          {balance?.label && t(balance.label)}
        </Text>
      </View>
    </>
  );

  if (!hasChildren && !editable) return <View style={[edge, frame]}>{content}</View>;
  return (
    <View style={edge}>
      <Touchable
        framed
        accessibilityRole="button"
        accessibilityLabel={
          hasChildren ? t(expanded ? 'acc_collapse' : 'acc_expand', { name }) : `${t('sc_edit')}: ${name}`
        }
        accessibilityState={hasChildren ? { expanded } : undefined}
        onPress={() => (hasChildren ? onToggle(row.key) : onEdit(row.ref))}
        style={({ pressed }) => [frame, pressed && styles.tinted]}
      >
        {content}
      </Touchable>
    </View>
  );
}
