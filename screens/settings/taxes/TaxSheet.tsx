/*
 * Draws the sheet for adding or editing a tax rate or a group of rates. The sheet keeps no state
 * of its own: each field shows a value from the dialog object and hands a changed copy back
 * through setDialog, which brings the new value in again on the next render. The name field is
 * shared, and the dialog's kind decides which fields follow it. Saving passes no values, so an
 * edit has to be in the dialog before the save button is pressed.
 */
import { useT } from '@/core/messages/useT';
import { taxRateTypes } from '@/features/settings/taxes/taxRows';
import type { TaxDialog, TaxKind, TaxSettings } from '@/features/settings/taxes/useTaxSettings';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { OptionBlock } from '@/ui/sheets/OptionBlock';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SaveButton } from '../../shared/page/SaveButton';
import { SnackSheet } from '../blocks/SnackHost';
import { useSaveNotice } from '../blocks/useSaveNotice';

/**
 * The parameter narrows the dialog to one kind, so that RateFields can read rate and type, and
 * GroupRates can read picked, without checks of their own. Left out, it stands for either kind.
 */
interface TaxSheetProps<Kind extends TaxKind = TaxKind> {
  readonly taxes: TaxSettings;
  readonly dialog: TaxDialog & { readonly kind: Kind };
}

/**
 * Indexed by the dialog's kind, so a new kind needs an entry here. The constant assertion keeps
 * the message names as literal types instead of plain strings.
 */
const texts = {
  rate: { add: 'taxes_addRate', edit: 'taxes_editRate', name: 'taxes_taxName', help: 'taxes_helpName' },
  group: { add: 'taxes_addGroup', edit: 'taxes_editGroup', name: 'taxes_groupName', help: 'taxes_helpGroup' },
} as const;

/**
 * Each change spreads the current dialog first, because setDialog receives a whole dialog: without
 * the spread, editing the rate would drop the name and type. An exempt rate locks both of these
 * fields, while its name can still be edited in TaxSheet.
 */
function RateFields({ taxes: { setDialog }, dialog }: TaxSheetProps<'rate'>) {
  const t = useT();
  return (
    <>
      <FieldWithHelp required label={t('taxes_rate')} help={t('taxes_helpRate')}>
        <NumberInput
          value={dialog.rate}
          editable={!dialog.exempt}
          right={<Text variant="muted">%</Text>}
          onChangeText={(rate) => setDialog({ ...dialog, rate })}
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('taxes_type')}>
        <OptionPicker
          label={t('taxes_type')}
          options={taxRateTypes.map((value) => ({ value, label: t(`taxes_type_${value}`) }))}
          value={dialog.type}
          disabled={dialog.exempt}
          onPick={(type) => setDialog({ ...dialog, type })}
        />
      </FieldWithHelp>
    </>
  );
}

/**
 * Shows the selectable rates as checkboxes. An option carries just an id and a name, so the row
 * looks its percentage up again by id.
 */
function GroupRates({ taxes: { setDialog, groupRateChoices }, dialog }: TaxSheetProps<'group'>) {
  const { colors } = useTheme();
  const { picked } = dialog;
  return (
    <FieldWithHelp label={useT()('taxes_selectTaxes')}>
      <OptionBlock
        options={groupRateChoices.map(({ id, name }) => ({ value: id, label: name }))}
        row={({ value }) => {
          const checked = picked.includes(value);
          return {
            accessibilityRole: 'checkbox',
            accessibilityState: { checked },
            tinted: checked,
            // Toggles one id and leaves the order of the others alone. With a and b picked,
            // pressing b leaves a, and pressing c then gives a, c. A new array is built each time,
            // so the current dialog is not mutated.
            onPress: () =>
              setDialog({ ...dialog, picked: checked ? picked.filter((id) => id !== value) : [...picked, value] }),
            after: (
              <>
                <Text variant="muted">{groupRateChoices.find(({ id }) => id === value)?.percent}%</Text>
                <Icon
                  name={checked ? 'check' : 'plus'}
                  size={20}
                  color={checked ? colors.primary : colors.textSubtle}
                />
              </>
            ),
          };
        }}
      />
    </FieldWithHelp>
  );
}

/**
 * A dialog with an id edits a stored entry and gets the edit title; one without an id adds a new
 * entry. The check on kind near the end also narrows the dialog's type for the two field
 * components.
 */
export function TaxSheet({ taxes, dialog }: TaxSheetProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  const { add, edit, name, help } = texts[dialog.kind];
  return (
    <SnackSheet
      open
      title={t(dialog.id ? edit : add)}
      busy={taxes.busy}
      footer={<SaveButton busy={taxes.busy} onPress={() => void withNotice(taxes.save())} />}
      onClose={taxes.closeDialog}
    >
      <FieldWithHelp required label={t(name)} help={t(help)}>
        <Input autoFocus value={dialog.name} onChangeText={(text) => taxes.setDialog({ ...dialog, name: text })} />
      </FieldWithHelp>
      {dialog.kind === 'rate' ? (
        <RateFields taxes={taxes} dialog={dialog} />
      ) : (
        <GroupRates taxes={taxes} dialog={dialog} />
      )}
    </SnackSheet>
  );
}
