/*
 * Provides the frame for settings pages: a titled box, lines between its rows, and padding for
 * content that is not a row. The parts are nested by the caller, usually `Group` around `Divided`
 * around rows or an `Inset`. The box itself adds no padding, so rows and dividers can reach its
 * edges.
 */
import { Children, isValidElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface Content {
  readonly children?: ReactNode;
}

const groupStyles = themed(({ borderWidth, colors, fontWeight, radius, space }) => ({
  group: { gap: space[2] },
  title: {
    paddingHorizontal: space[1],
    color: colors.textMuted,
    fontWeight: fontWeight.semibold,
    letterSpacing: 0.5,
    textTransform: 'uppercase',
  },
  box: {
    backgroundColor: colors.surface,
    borderColor: colors.border,
    borderRadius: radius.lg,
    borderWidth,
    overflow: 'hidden',
  },
  divider: { height: borderWidth, backgroundColor: colors.border },
  inset: { gap: space[3], padding: space[4] },
}));

/**
 * The header role and level let screen reader users jump from group to group. The capitals come
 * from the style, so the text itself keeps its normal spelling.
 */
export function GroupTitle({ title }: { readonly title: string }) {
  return (
    <Text variant="caption" accessibilityRole="header" aria-level={2} style={useStyles(groupStyles).title}>
      {title}
    </Text>
  );
}

/** A box of related rows, below an optional title. */
export function Group({ title, children }: Content & { readonly title?: string }) {
  const styles = useStyles(groupStyles);
  return (
    <View style={styles.group}>
      {title && <GroupTitle title={title} />}
      <View style={styles.box}>{children}</View>
    </View>
  );
}

export function Divider() {
  return <View style={useStyles(groupStyles).divider} />;
}

/** Puts a `Divider` between the rows. */
export function Divided({ children }: Content) {
  // `toArray` drops null and booleans and gives each element a key, and the filter removes plain
  // text. `[A, false, B]` thus becomes A, a divider, B, with no line for the missing row. A
  // fragment counts as one row, and so does a component that renders nothing, which still gets its
  // divider.
  const rows = Children.toArray(children).filter(isValidElement);
  return rows.flatMap((row, at) => (at === 0 ? [row] : [<Divider key={`above ${row.key}`} />, row]));
}

/** Adds padding for content of a group that is not a row, e.g. fields, a note or a button. */
export function Inset({ children }: Content) {
  return <View style={useStyles(groupStyles).inset}>{children}</View>;
}
