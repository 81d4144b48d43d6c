/*
 * Prepares the texts of a bill or return and hands them to DocRowLine for layout. The wording
 * comes from the texts object in props, and memo with sameDatedRow decides when a row is drawn
 * again.
 */
import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import { isTableDocType } from '@/features/documents/list/salesColumns';
import { isReturn } from '@/features/shared/documents/docFamily';
import { paymentTypesText } from '@/features/shared/payments/paymentModes';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { sameDatedRow } from '../../shared/lists/DatedRow';
import { DocRowLine, type DocRowProps } from './DocRowLine';

function Row(props: DocRowProps) {
  const { row, texts } = props;
  const t = useT();
  const theme = useTheme();
  const { status, label, tone, icon } = texts.statusOf(row);
  // Only table document types have cells; for the others the status label and the due caption do
  // without them.
  const cells = isTableDocType(row.docType) ? texts.cellsOf(row) : null;
  const statusLabel = cells?.status.text ?? t(label);
  const { main, sub } = texts.billNoOf(row);
  // When there is no payment type text, a bill is marked as credit, but a return gets false, which
  // the filter below removes.
  const paidBy = paymentTypesText(texts.paymentTypeOf(row), t) || (!isReturn(row.docType) && t('sales_credit'));
  const loyalty = texts.loyaltyOf(row);
  const points = row.docType === 'credit_note' ? 'ret_loyaltyReturnedRow' : 'sales_loyaltyRedeemedRow';
  // The info tone is drawn as neutral here, but a badge still gets the original tone.
  const { fg } = toneColors(theme, tone === 'info' ? 'neutral' : tone);
  return (
    <DocRowLine
      {...props}
      statusText={t(label)}
      captions={[
        [main, sub, row.revision > 1 && `v${row.revision}`, paidBy].filter(Boolean).join(' · '),
        cells?.due ? `${t('stb_colDue')} ${cells.due}` : null,
        loyalty && t(points, { amount: loyalty.text }),
      ]}
      status={
        status === 'paid' || status === 'cancelled' ? (
          <StatusBadge tone={tone} icon={icon} label={statusLabel} />
        ) : (
          <Text variant="caption" style={{ color: fg }}>
            {[statusLabel, texts.balanceOf(row)?.text].filter(Boolean).join(' · ')}
          </Text>
        )
      }
    />
  );
}

/** A bill or a return in its list, with the amount still due. */
export const SaleRow = memo(Row, sameDatedRow);
