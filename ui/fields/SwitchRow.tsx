import { View } from 'react-native';
import { ThemedSwitch, type ThemedSwitchProps } from '../controls/ThemedSwitch';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

export interface SwitchRowProps extends ThemedSwitchProps {
  readonly caption?: string;
}

const rowStyles = themed(({ space, target }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: target.min },
  texts: { flex: 1 },
}));

/** A switch with what it turns on. */
export function SwitchRow({ caption, ...control }: SwitchRowProps) {
  const styles = useStyles(rowStyles);
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text>{control.label}</Text>
        {caption && <Text variant="caption">{caption}</Text>}
      </View>
      <ThemedSwitch {...control} />
    </View>
  );
}
