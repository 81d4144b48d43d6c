import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { ItemCommands } from '@/features/items/actions/useItemCommands';
import { Button } from '@/ui/controls/Button';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Asks before an item with stock is deleted, since its stock would be lost. Offers to deactivate the item instead. */
export function DeleteItemSheet({ commands: { removal, busy } }: { readonly commands: ItemCommands }) {
  const t = useT();
  const { space } = useTheme();
  if (!removal) return null;
  const { item, held, confirm, deactivate, close } = removal;
  return (
    <Sheet open title={t('items_deleteTitle', { name: item.name })} onClose={close} busy={busy} snackbar>
      <Text variant="muted">{t('items_deleteBody', { held })}</Text>
      {item.isActive && <Text variant="muted">{t('items_deleteInstead')}</Text>}
      <View style={{ gap: space[2] }}>
        {item.isActive && <Button icon="archive" label={t('items_deactivate')} disabled={busy} onPress={deactivate} />}
        <Button variant="danger" icon="trash" label={t('deleteItem')} disabled={busy} onPress={confirm} />
        <Button variant="secondary" label={t('cancel')} disabled={busy} onPress={close} />
      </View>
    </Sheet>
  );
}
