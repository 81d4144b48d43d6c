import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Touchable } from '../controls/Touchable';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';
import { useLargeText } from '../theme/useTextScale';

interface ListRowProps {
  readonly title: string;
  /** Maximum number of lines of the title. Use more than one where long names differ only at the end. */
  readonly titleLines?: number;
  readonly subtitle?: string;
  readonly subtitleLines?: number;
  readonly left?: ReactNode;
  readonly right?: ReactNode;
  readonly onPress?: () => void;
  /** Opens the row's menu. In a browser a right click and the menu key do so, too. */
  readonly onLongPress?: () => void;
  readonly selected?: boolean;
}

const rowStyles = themed(({ colors, fontSize, space }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 64,
    paddingHorizontal: space[4],
    paddingVertical: space[2],
    backgroundColor: colors.surface,
  },
  selected: { backgroundColor: colors.primarySoft },
  pressed: { backgroundColor: colors.surfaceMuted },
  texts: { flex: 1 },
  title: { fontSize: fontSize.body },
  // More contrast than the usual colour of a caption, which would be hard to read on a tinted row.
  tinted: { color: colors.textMuted },
}));

export function ListRow(props: ListRowProps) {
  const {
    title,
    titleLines = 1,
    subtitle,
    subtitleLines = 1,
    left,
    right,
    onPress,
    onLongPress,
    selected = false,
  } = props;
  const styles = useStyles(rowStyles);
  // One more line for large text: a single line would show too little of a name to recognise it.
  const more = useLargeText() ? 1 : 0;
  const content = (tinted: boolean) => (
    <>
      {left}
      <View style={styles.texts}>
        <Text variant="heading" numberOfLines={titleLines + more} style={styles.title}>
          {title}
        </Text>
        {subtitle && (
          <Text variant="caption" numberOfLines={subtitleLines + more} style={tinted && styles.tinted}>
            {subtitle}
          </Text>
        )}
      </View>
      {right}
    </>
  );
  if (!onPress && !onLongPress)
    return <View style={[styles.row, selected && styles.selected]}>{content(selected)}</View>;
  return (
    <Touchable
      framed
      accessibilityRole="button"
      accessibilityState={{ selected }}
      onPress={onPress ?? onLongPress}
      onLongPress={onLongPress}
      style={({ pressed }) => [styles.row, selected && styles.selected, pressed && styles.pressed]}
    >
      {({ pressed }) => content(selected || pressed)}
    </Touchable>
  );
}
