import { useState } from 'react';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { useAction } from '@/features/shared/editing/useAction';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { Button } from '@/ui/controls/Button';
import { Input } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Text } from '@/ui/text/Text';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { codeInput } from '../fields/TextField';
import { CameraButton } from './CameraButton';

export interface ScanSerialSheetProps {
  readonly scan: DocumentEditor['batchSerial']['scan'];
  readonly inactive: DocumentEditor['scans']['inactive'];
  readonly onClose: () => void;
}

/** Adds many item codes and serial numbers at once. Codes that were not found stay in the text box, to be corrected. */
export function ScanSerialSheet({ scan, inactive, onClose }: ScanSerialSheetProps) {
  const t = useT();
  const mayEdit = String(useCan(Perm.itemsWrite));
  const [text, setText] = useState('');
  const [missingCodes, setMissingCodes] = useState<readonly string[]>([]);
  /**
   * The codes that were reported as not found. If the text box contains nothing else, the sheet closes without asking
   * about unsaved input.
   */
  const [reportedText, setReportedText] = useState('');

  const submit = useAction(async () => {
    if (text.trim() === '') return;
    const { added, notFound, failed } = await scan(text);
    setMissingCodes(notFound);
    setText([...notFound, ...failed].join('\n'));
    setReportedText(notFound.join('\n'));
    if (failed.length > 0) return { ok: false, message: 'err_unknown' } as const;
    if (notFound.length === 0) onClose();
    if (added > 0) return { ok: true, message: 'bs_scanAdded', values: { count: added } } as const;
    return notFound.length === 0 ? ({ ok: false, message: 'bs_err_serialDuplicate' } as const) : undefined;
  });

  const inactiveItems = inactive.filter(({ code }) => missingCodes.includes(code));
  const unknownCodes = missingCodes.filter((code) => !inactiveItems.some((item) => item.code === code));
  const typed = text.trim() !== '' && text !== reportedText;
  const save = () => void submit.run();
  const { close, question } = useDropQuestion({ typed, save, close: onClose });
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('close')} onPress={close} />
      <Button icon="plus" label={t('bs_serialAdd')} busy={submit.busy} onPress={save} />
    </SideBySide>
  );
  return (
    <>
      <Sheet open title={t('bs_scanTitle')} footer={footer} busy={submit.busy} snackbar onClose={close}>
        <Text variant="muted">{t('bs_scanHint')}</Text>
        <CameraButton title={t('bs_scanTitle')} scan={scan} onAdded={close} />
        <Input
          {...codeInput}
          accessibilityLabel={t('bs_scanTitle')}
          multiline
          numberOfLines={5}
          autoFocus
          value={text}
          onChangeText={setText}
        />
        {inactiveItems.map((item) => (
          <ErrorText key={item.code}>{t('items_codeInactive', { ...item, mayEdit })}</ErrorText>
        ))}
        {unknownCodes.length > 0 && <ErrorText>{t('bs_scanNotFound', { codes: unknownCodes.join(', ') })}</ErrorText>}
      </Sheet>
      <UnsavedSheet {...question} name={t('bs_tabSerials')} />
    </>
  );
}
