/*
 * Lays out a label and a switch that share one value held by the caller. Both routes end in the
 * same `onChange`, and `disabled` blocks the label as well.
 */
import { View } from 'react-native';
import { ThemedSwitch, type ThemedSwitchProps } from '../controls/ThemedSwitch';
import { Touchable } from '../controls/Touchable';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

interface SwitchRowProps extends ThemedSwitchProps {
  readonly caption?: string;
}

/**
 * `alignSelf: 'stretch'` makes the tappable text area as high as the row, not just as high as its
 * text.
 */
const rowStyles = themed(({ space, target }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: target.min },
  texts: { flex: 1, alignSelf: 'stretch', justifyContent: 'center' },
}));

/** A switch with its label. A tap on the label flips the switch, too. */
export function SwitchRow({ caption, ...control }: SwitchRowProps) {
  const styles = useStyles(rowStyles);
  // The text area is hidden from screen readers and the Tab key, because the switch gets the same
  // label and would otherwise be met twice.
  return (
    <View style={styles.row}>
      <Touchable
        accessible={false}
        focusable={false}
        disabled={control.disabled}
        onPress={() => control.onChange(!control.value)}
        style={styles.texts}
      >
        <Text>{control.label}</Text>
        {caption && <Text variant="caption">{caption}</Text>}
      </Touchable>
      <ThemedSwitch {...control} />
    </View>
  );
}
