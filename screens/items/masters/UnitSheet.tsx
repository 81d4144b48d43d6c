import { useT } from '@/core/messages/useT';
import type { Unit, useUnits } from '@/features/items/masters/useUnits';
import { UNIT_CODE_MAX, type UnitDraft } from '@/features/items/masters/validateUnit';
import { useAction } from '@/features/shared/editing/useAction';
import { useForm } from '@/features/shared/editing/useForm';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { Wrap } from '@/ui/page/Wrap';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';

interface UnitSheetProps {
  /** Null for a new unit. */
  readonly unit: Unit | null;
  readonly model: ReturnType<typeof useUnits>;
  readonly onClose: () => void;
}

const blank: UnitDraft = { code: '', name: '', decimals: 0 };

/** Creates or edits a unit. Open while mounted. */
export function UnitSheet({ unit, model, onClose }: UnitSheetProps) {
  const t = useT();
  const { code, name, decimals } = unit ?? blank;
  const { form, set, errorOf, attempt } = useForm({
    id: unit?.id ?? 'new',
    loaded: { code, name, decimals },
    blank,
    check: (draft) => model.validate(draft, unit?.id),
  });
  const { busy, run } = useAction(async () => {
    if (attempt()) return;
    const result = await (unit ? model.update(unit, form) : model.create(form));
    if (result.ok) onClose();
    return result;
  });

  const [codeError, nameError] = [errorOf('code'), errorOf('name')];
  const save = () => void run();
  const footer = <SaveButton busy={busy} onPress={save} />;
  const title = t(unit ? 'items_editUnit' : 'items_newUnit');
  return (
    <FormSheet open title={title} onSave={save} onClose={onClose} footer={footer} busy={busy} snackbar>
      <FieldWithHelp
        label={t('items_unitCode')}
        help={t('items_unitCodeHelp')}
        required
        error={codeError && t(codeError)}
      >
        <Input
          autoFocus
          autoCapitalize="characters"
          autoCorrect={false}
          maxLength={UNIT_CODE_MAX}
          invalid={!!codeError}
          value={form.code}
          onChangeText={(text) => set('code', text.toUpperCase())}
        />
      </FieldWithHelp>
      <FieldWithHelp
        label={t('items_unitName')}
        help={t('items_unitNameHelp')}
        required
        error={nameError && t(nameError)}
      >
        <Input invalid={!!nameError} value={form.name} onChangeText={(text) => set('name', text)} />
      </FieldWithHelp>
      <FieldWithHelp label={t('items_unitDecimals')} help={t('items_unitDecimalsHelp')}>
        <Wrap label={t('items_unitDecimals')}>
          {model.decimalOptions.map((places) => (
            <Chip
              key={places}
              on={places === form.decimals}
              label={String(places)}
              onPress={() => set('decimals', places)}
            />
          ))}
        </Wrap>
      </FieldWithHelp>
    </FormSheet>
  );
}
