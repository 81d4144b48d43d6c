import { useT } from '@/core/messages/useT';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { OptionPicker } from '@/ui/fields/OptionPicker';

interface ItcFieldProps {
  readonly title: string;
  readonly choices: DocumentEditor['itcChoices'];
  readonly value: EditorLine['itc'];
  readonly onPick: (itc: EditorLine['itc']) => void;
}

/** Chooses whether the tax paid is claimed as input tax credit, and in which category. */
export function ItcField({ title, choices, value, onPick }: ItcFieldProps) {
  const t = useT();
  const options = choices.map(({ id }) => ({
    value: id,
    label: t(`purchase_itcOpt_${id}`),
    subtitle: t(id.startsWith('ineligible') ? 'purchase_itcGroupIneligible' : 'purchase_itcGroupEligible'),
  }));
  return (
    <FieldWithHelp label={t('purchase_itc')} help={t('purchase_itcHelp')}>
      <OptionPicker label={title} options={options} value={value} placeholder="—" onPick={onPick} />
    </FieldWithHelp>
  );
}
