import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const nameStyles = themed(({ fontWeight }) => ({ name: { fontWeight: fontWeight.semibold } }));

/** The item's name at the top of the batch and serial number sheets. */
export function TrackedItemName({ name }: { readonly name: string }) {
  const styles = useStyles(nameStyles);
  const t = useT();
  return (
    <Text variant="muted">
      {t('itemName')}: <Text style={styles.name}>{name}</Text>
    </Text>
  );
}
