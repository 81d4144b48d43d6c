/*
 * Shows four text settings that read from and write to the default firm. An edited text goes
 * through `store`, which turns the firm's own result into the kind of result the settings screens
 * use, and then through the save notice.
 */
import { useDefaultFirmHeader } from '@/core/company/firms';
import { useT } from '@/core/messages/useT';
import { refusedSave, useSaveFeedback } from '@/core/settings/useSaveFeedback';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Note } from '@/ui/text/Note';
import { Inset } from '../blocks/Group';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { TextSetting } from '../registry/TextSetting';

/**
 * Each `field` is both the property read from the firm and the name passed to `save`; `input`
 * holds extra props for its text box.
 */
const fields = [
  { field: 'name', label: 'setting_print_company_name', input: {} },
  { field: 'address', label: 'setting_print_address', input: { multiline: true } },
  { field: 'email', label: 'setting_print_email', input: { keyboardType: 'email-address', autoCapitalize: 'none' } },
  { field: 'phone', label: 'setting_print_phone', input: { keyboardType: 'phone-pad' } },
] as const;

/**
 * The name and contact details at the top of printed bills. They are saved in the default firm, not in the print
 * settings.
 */
export function FirmHeaderRows() {
  const t = useT();
  const withNotice = useSaveNotice();
  const feedback = useSaveFeedback();
  const { firm, canManage, save } = useDefaultFirmHeader();

  // A refused save becomes a settings result straight away and skips the feedback. A successful
  // one hands the promise that is already running to `feedback`, so the firm is written once, not
  // twice.
  async function store(...change: Parameters<typeof save>) {
    const saving = save(...change);
    const result = await saving;
    return result.ok ? feedback(() => saving) : refusedSave(result.error);
  }
  // The key contains the firm's id, so another default firm remounts the fields and no text of the
  // previous firm stays behind. Until a firm is there, they are empty and disabled.
  return (
    <Inset>
      {fields.map(({ field, label, input }) => (
        <FieldWithHelp key={`${firm?.id} ${field}`} label={t(label)}>
          <TextSetting
            label={t(label)}
            value={firm?.[field] ?? ''}
            disabled={!canManage || !firm}
            save={(text) => withNotice(store(field, text))}
            {...input}
          />
        </FieldWithHelp>
      ))}
      <Note icon="info">{t('print_headerFirmNote')}</Note>
    </Inset>
  );
}
