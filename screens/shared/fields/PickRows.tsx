import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type PressableInstance, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface PickRow {
  readonly id: string;
  readonly title: ReactNode;
  readonly caption?: ReactNode;
  readonly right?: ReactNode;
  readonly selected?: boolean;
  readonly onPress: () => void;
}

export interface PickRowsProps {
  readonly rows: readonly PickRow[];
  readonly fetching: boolean;
  readonly failed?: { readonly error: unknown; readonly retry: () => void } | null;
  /** Text for an empty result. */
  readonly none: string;
  readonly first: RefObject<PressableInstance | null>;
}

/**
 * Handles Enter in a search box. Once the results are loaded, it calls `pickOnly` to pick the only one. If there are
 * several or none, it calls `otherwise`, which by default focuses the first one.
 */
export function useFirstRow(fetching: boolean, pickOnly?: (() => void) | false, otherwise?: () => void) {
  const first = useRef<PressableInstance>(null);
  const [isEnterPending, setEnterPending] = useState(false);
  const pickOrFocus = useEffectEvent(() => (pickOnly || otherwise || (() => first.current?.focus()))());
  useEffect(() => {
    if (!isEnterPending || fetching) return;
    pickOrFocus();
    setEnterPending(false);
  }, [isEnterPending, fetching]);
  return { first, toFirst: () => setEnterPending(true) };
}

const rowsStyles = themed(({ borderWidth, colors, fontWeight, space, target }) => ({
  rows: { marginHorizontal: -space[4], marginTop: -space[2] },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: target.primary,
    paddingHorizontal: space[4],
    paddingVertical: space[2],
    borderBottomWidth: borderWidth,
    borderBottomColor: colors.border,
  },
  selected: { backgroundColor: colors.primarySoft },
  // The caption's own colour is too faint on a tinted row.
  tinted: { color: colors.textMuted },
  pressed: { backgroundColor: colors.surfaceMuted },
  texts: { flex: 1 },
  title: { fontWeight: fontWeight.medium },
}));

/** The search results in a sheet, to pick one. */
export function PickRows({ rows, fetching, failed, none, first }: PickRowsProps) {
  const styles = useStyles(rowsStyles);
  if (failed?.error) return <ReadFailed {...failed} />;
  if (rows.length === 0) return <Text variant="muted">{fetching ? '…' : none}</Text>;
  return (
    <View style={styles.rows}>
      {rows.map(({ id, title, caption, right, selected, onPress }, at) => (
        <Touchable
          key={id}
          ref={at === 0 ? first : undefined}
          framed
          accessibilityRole="button"
          accessibilityState={selected ? { selected } : undefined}
          onPress={onPress}
          style={({ pressed }) => [styles.row, selected && styles.selected, pressed && styles.pressed]}
        >
          <View style={styles.texts}>
            <Text numberOfLines={2} style={styles.title}>
              {title}
            </Text>
            {Boolean(caption) && (
              <Text variant="caption" style={selected && styles.tinted}>
                {caption}
              </Text>
            )}
          </View>
          {right}
        </Touchable>
      ))}
    </View>
  );
}
