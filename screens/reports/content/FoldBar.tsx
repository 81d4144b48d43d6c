import { useT } from '@/core/messages/useT';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface FoldBarProps {
  readonly title: string;
  /** The number of rows in a group. Absent if the bar is the heading of a table in a GSTR-3B or GSTR-9 return. */
  readonly count?: number;
  readonly open: boolean;
  readonly onPress: () => void;
}

const barStyles = themed(({ colors, fontSize, radius, space, target }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[2],
    minHeight: target.min,
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    backgroundColor: colors.surfaceMuted,
  },
  alone: { borderRadius: radius.md },
  title: { flex: 1, fontSize: fontSize.body },
  count: { color: colors.textMuted },
}));

/** The heading of a group of rows, or of a table in a return. Pressing it hides or shows the rows. */
export function FoldBar({ title, count, open, onPress }: FoldBarProps) {
  const styles = useStyles(barStyles);
  const t = useT();
  const isGroup = count !== undefined;
  return (
    <Touchable
      framed
      accessibilityRole="button"
      accessibilityLabel={isGroup ? `${title}, ${t(open ? 'report_groupFold' : 'report_groupOpen')}` : title}
      accessibilityState={{ expanded: open }}
      onPress={onPress}
      style={[styles.bar, isGroup && styles.alone]}
    >
      <Text variant="heading" numberOfLines={isGroup ? 1 : undefined} style={styles.title}>
        {title}
      </Text>
      {isGroup && (
        <Text variant="caption" style={styles.count}>
          {t('report_groupRows', { count })}
        </Text>
      )}
      <Icon name={open ? 'chevron-up' : 'chevron-down'} size={20} />
    </Touchable>
  );
}
