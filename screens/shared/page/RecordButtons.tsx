import { View } from 'react-native';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { themed, useStyles } from '@/ui/theme/useStyles';

const buttonsStyles = themed(({ space }) => ({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  button: { flexGrow: 1, paddingHorizontal: space[2] },
}));

/**
 * Buttons for the actions on a record's page. Each needs a different icon, because the icon is also its React key.
 * `false` stands for an action that is not offered.
 */
export function RecordButtons({ buttons }: { readonly buttons: readonly (ButtonProps | false)[] }) {
  const styles = useStyles(buttonsStyles);
  const offered = buttons.filter((button) => button !== false);
  if (offered.length === 0) return null;
  return (
    <View style={styles.buttons}>
      {offered.map((button) => (
        <Button key={button.icon} variant="secondary" style={styles.button} {...button} />
      ))}
    </View>
  );
}
