import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import { isQuotation, type SourceRowView } from '@/features/documents/convert/sourceRow';
import type { ListedDocument } from '@/features/documents/list/rowTexts';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { sameDatedRow } from '../../shared/lists/DatedRow';
import { SourceStatusText } from '../convert/SourceStatusText';
import { DocRowLine, type DocRowProps } from './DocRowLine';

export interface SourceRowProps extends DocRowProps {
  /** Null while the documents made from this one are loading. */
  readonly src: SourceRowView | null;
  /** Label of the button to convert the document. Empty for no button, e.g. if the user lacks the permission. */
  readonly convertLabel: string;
  readonly onConvert: (row: ListedDocument) => void;
}

function Row({ src, convertLabel, onConvert, ...line }: SourceRowProps) {
  const { row, texts } = line;
  const t = useT();
  const cancelled = row.status === 'cancelled' && texts.statusOf(row);
  const due = !isQuotation(row.docType) && row.dueDate && `${t('sales_dueDate')} ${dmyDate(row.dueDate)}`;
  const leadsToBill = Boolean(src?.status.billId);
  const canConvert = src?.convertible && !cancelled && convertLabel !== '';
  const below = src && (leadsToBill || canConvert || src.links.length > 0) && (
    <>
      {canConvert && <Button variant="secondary" icon="repeat" label={convertLabel} onPress={() => onConvert(row)} />}
      <SourceStatusText row={src} show={leadsToBill ? 'status' : 'links'} />
    </>
  );
  const billingStatus = src ? t(src.status.label, src.status.params) : '';
  return (
    <DocRowLine
      {...line}
      statusText={cancelled ? t(cancelled.label) : billingStatus}
      captions={[due ? `${row.number} · ${due}` : row.number]}
      // A cancelled document does not show its billing status, e.g. "Open".
      status={
        cancelled ? (
          <StatusBadge tone={cancelled.tone} icon={cancelled.icon} label={t(cancelled.label)} />
        ) : (
          src && !leadsToBill && <SourceStatusText row={src} show="status" />
        )
      }
      below={below}
    />
  );
}

/**
 * A document from which bills are made, e.g. an order, in its list. Shows its billing status and a button to convert
 * it.
 */
export const SourceRow = memo(Row, sameDatedRow);
