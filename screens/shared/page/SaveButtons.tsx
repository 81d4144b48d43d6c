import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useShortcuts } from './useShortcuts';

const saveStyles = themed(({ space }) => ({
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  // The buttons have no `flex: 1`, which could make them narrower than their text. The text is longer in some
  // languages, and would then wrap.
  another: { flexGrow: 1 },
  save: { flexGrow: 3, minWidth: 128 },
}));

interface SaveButtonsProps {
  /** Only a new record has the "Save & new" button. */
  readonly isNew: boolean;
  readonly saving: boolean;
  readonly onSave: () => void;
  readonly onSaveAndNew: () => void;
}

const savesNothing = { 'record.save': undefined, 'record.saveAndNew': undefined };

/** The save buttons below the form of a record, with their keyboard shortcuts. */
export function SaveButtons({ isNew, saving, onSave, onSaveAndNew }: SaveButtonsProps) {
  const styles = useStyles(saveStyles);
  const t = useT();
  const buttons = useShortcuts(
    saving ? savesNothing : { 'record.save': onSave, 'record.saveAndNew': isNew ? onSaveAndNew : onSave },
  );
  return (
    <View ref={buttons} style={styles.pair}>
      {isNew && (
        <Button
          variant="secondary"
          icon="plus"
          label={t('saveAndNew')}
          disabled={saving}
          style={styles.another}
          onPress={onSaveAndNew}
        />
      )}
      <Button variant="success" icon="check" label={t('save')} busy={saving} style={styles.save} onPress={onSave} />
    </View>
  );
}
