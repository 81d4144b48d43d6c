import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const nameStyles = themed(({ fontWeight }) => ({ name: { fontWeight: fontWeight.semibold } }));

/** The first line of the batch and of the serial dialog. */
export function TrackedItemName({ name }: { readonly name: string }) {
  const styles = useStyles(nameStyles);
  const t = useT();
  return (
    <Text variant="muted">
      {t('itemName')}: <Text style={styles.name}>{name}</Text>
    </Text>
  );
}
