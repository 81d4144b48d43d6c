import { useEffect, useRef, useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { BatchCells, BatchField } from '@/features/stock/tracking/batchCells';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Text } from '@/ui/text/Text';
import { BatchFields } from '../../../stock/tracking/BatchFields';
import type { TrackingView } from './lineTrackingSummary';
import { type Settling, useSettling } from './settling';

export interface LineTrackingFieldsProps {
  readonly tracking: TrackingView;
  readonly line: EditorLine;
  readonly settling: Settling;
}

/** The batch details of a line. They are only applied when complete: half a number could match another batch. */
function LineBatchFields({ tracking, line, settling }: LineTrackingFieldsProps) {
  const { columns, labels, formats, setCell } = tracking;
  const t = useT();
  const [drafts, setDrafts] = useState<Partial<BatchCells>>({});
  const [refused, setRefused] = useState<Partial<Record<BatchField, boolean>>>({});
  const cells = { ...tracking.cells(line), ...drafts };

  // On unmount, applies the values that are still being typed: on a phone, a button can be pressed without the text box
  // losing the focus.
  const unsettled = useRef(drafts);
  unsettled.current = drafts;
  useEffect(
    () => () => {
      for (const [field, text] of Object.entries(unsettled.current)) setCell(line.key, field as BatchField, text);
    },
    [setCell, line.key],
  );

  function change(field: BatchField, text: string) {
    setDrafts((last) => ({ ...last, [field]: text }));
    setRefused((last) => ({ ...last, [field]: false }));
  }

  function settle(field: BatchField, text: string): boolean {
    if (drafts[field] === undefined && text === cells[field]) return true;
    const isAccepted = setCell(line.key, field, text);
    if (isAccepted) setDrafts(({ [field]: _, ...rest }) => rest);
    setRefused((last) => ({ ...last, [field]: !isAccepted }));
    return isAccepted;
  }

  useSettling(settling, () =>
    Object.entries(drafts)
      .map(([field, text]) => settle(field as BatchField, text))
      .every(Boolean),
  );

  const badDate = (form: string) => t('bs_badDate', { format: form.replaceAll('_', '/') });
  return (
    <BatchFields
      cells={cells}
      columns={{ ...columns, labels, expiryFormat: formats.expiry, mfgFormat: formats.mfg }}
      help={t('bs_lineBatchHelp')}
      errors={{
        mrp: refused.mrp ? t('bs_err_mrp') : undefined,
        exp: refused.exp ? badDate(formats.expiry) : undefined,
        mfg: refused.mfg ? badDate(formats.mfg) : undefined,
      }}
      onChange={change}
      onSettle={settle}
    />
  );
}

/** The batch details of a line, or the button that opens its serial numbers. */
export function LineTrackingFields({ tracking, line, settling }: LineTrackingFieldsProps) {
  const t = useT();
  const { show, count } = tracking.serialCell(line);
  const label = tracking.labels.serial;
  const batched = (line.batch !== null || line.tracking === 'batch') && tracking.columns.batchNo;
  return (
    <>
      {batched && <LineBatchFields key={line.key} tracking={tracking} line={line} settling={settling} />}
      {show && (
        <FieldWithHelp label={label} help={t('bs_lineSerialHelp')}>
          <Button
            variant="secondary"
            icon="barcode"
            label={t('bs_openSerials', { label, count })}
            onPress={() => tracking.openSerials(line.key)}
          />
          {count > 0 && <Text variant="caption">{line.serialNos.join(', ')}</Text>}
        </FieldWithHelp>
      )}
    </>
  );
}
