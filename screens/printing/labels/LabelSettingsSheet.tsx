import { useT } from '@/core/messages/useT';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { Section } from '@/ui/page/Section';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { RowCard } from '../../shared/lists/RowCard';
import { ChoiceRow } from './ChoiceRow';

interface LabelSettingsSheetProps {
  readonly settings: BarcodeGeneratorModel['settings'];
  readonly onCustomSize: () => void;
  readonly onClose: () => void;
}

/**
 * The company's settings for labels: type of printer, label size and extra fields. The sheet is open while it is
 * mounted.
 */
export function LabelSettingsSheet({ settings, onCustomSize, onClose }: LabelSettingsSheetProps) {
  const t = useT();
  const disabled = !settings.canEdit;
  return (
    <Sheet open snackbar title={t('barcode_settingsTitle')} onClose={onClose}>
      {disabled && <Note icon="lock">{t('barcode_readOnlySettings')}</Note>}
      <Section title={t('barcode_printer')}>
        <Segmented
          label={t('barcode_printer')}
          value={settings.printer}
          options={(['label', 'regular'] as const).map((id) => ({ id, label: t(`settingOption_${id}`) }))}
          disabled={disabled}
          onChange={settings.setPrinter}
        />
      </Section>
      <Section title={t('barcode_size')} hint={t('barcode_selectOne')}>
        <RowCard>
          {settings.sizes.map(({ id, name }) => (
            <ChoiceRow
              key={id}
              id={id}
              kind="radio"
              label={name}
              checked={id === settings.size.id}
              disabled={disabled}
              onPress={settings.setSize}
            />
          ))}
        </RowCard>
        {settings.printer === 'label' && (
          <Button
            variant="ghost"
            icon="plus"
            label={t('barcode_createCustomSize')}
            disabled={disabled}
            onPress={onCustomSize}
          />
        )}
      </Section>
      <Section title={t('barcode_additionalFields')}>
        <RowCard>
          {settings.allFields.map(({ field, name, on }) => (
            <ChoiceRow
              key={field}
              id={field}
              kind="checkbox"
              label={name}
              checked={on}
              disabled={disabled}
              onPress={() => settings.setField(field, !on)}
            />
          ))}
        </RowCard>
      </Section>
    </Sheet>
  );
}
