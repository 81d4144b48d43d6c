import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { Text } from '../text/Text';
import { useTheme } from '../theme/ThemeProvider';
import { Sheet } from './Sheet';

interface UnsavedSheetProps {
  readonly open: boolean;
  /** Names the edited record or form in the question. */
  readonly name: string;
  /** Absent if the changes cannot be saved. */
  readonly onSave?: () => void;
  readonly onDiscard: () => void;
  readonly onKeepEditing: () => void;
}

/** Asks whether to save unsaved changes before they are lost. */
export function UnsavedSheet({ open, name, onSave, onDiscard, onKeepEditing }: UnsavedSheetProps) {
  const t = useT();
  const { space } = useTheme();
  return (
    <Sheet open={open} title={t('unsavedTitle')} onClose={onKeepEditing}>
      <Text variant="muted">{t('unsavedMessage', { name })}</Text>
      <View style={{ gap: space[2] }}>
        {onSave && <Button variant="success" icon="save" label={t('save')} onPress={onSave} />}
        <Button variant="danger" icon="trash" label={t('discard')} onPress={onDiscard} />
        <Button variant="secondary" label={t('items_keepEditing')} onPress={onKeepEditing} />
      </View>
    </Sheet>
  );
}
