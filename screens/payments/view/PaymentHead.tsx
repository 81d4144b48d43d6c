/*
 * Shows what identifies a payment and where it stands: number, party, badges, the amount with its
 * date and discount, and what is left unused. Everything comes from the loaded view, except
 * `pending`, which adds a badge for a payment that is still to be synced. A cancelled payment also
 * gets a note with the time and the reason.
 */
import { useT } from '@/core/messages/useT';
import { paymentLabels } from '@/features/payments/paymentLabels';
import type { PaymentView } from '@/features/payments/view/paymentViewRecord';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { momentText } from '@/features/shared/values/momentText';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { FigureCards, RecordTitle } from '../../shared/page/RecordHead';

/** The top of a payment's page, with its number, party, status and amounts. */
export function PaymentHead({ view, pending }: { readonly view: PaymentView; readonly pending: boolean }) {
  const t = useT();
  const { status, discount, unused } = view;
  // Amounts are texts with two decimals, so this compares text and not numbers. A value written as
  // "0" would not count as used up.
  const isUsed = unused.value === '0.00';
  const labels = paymentLabels(view.kind);
  // With a discount the caption has three lines: the date, the discount and the total including
  // it. Without one only the date is left, since the empty entries are filtered out before
  // joining.
  const caption = [
    t(view.kind === 'out' ? 'src_onDate' : 'pay_onDate', { date: dmyDate(view.date) }),
    discount && `${t(labels.discount)} ${discount.text}`,
    discount && `${t('pay_totalWithDiscount')} ${view.total.text}`,
  ];
  // The status badge puts its amount, if any, before the label. The modes are keyed by label, so
  // no two of them may share one. The badge for revisions starts at 2, as the first version has
  // nothing to compare with. An unused amount of zero is muted and loses its caption.
  return (
    <>
      <RecordTitle title={view.number} subtitle={view.partyName}>
        <Wrap>
          <StatusBadge
            tone={status.tone}
            icon={status.icon}
            label={[status.amount, t(status.label)].filter(Boolean).join(' ')}
          />
          {view.modes.map(({ icon, label }) => (
            <StatusBadge key={label} tone="neutral" icon={icon} label={t(label)} />
          ))}
          {view.revision > 1 && (
            <StatusBadge tone="info" icon="history" label={t('sales_revisionN', { n: view.revision })} />
          )}
          {pending && <StatusBadge tone="pending" label={t('sync_pending')} />}
        </Wrap>
      </RecordTitle>
      <FigureCards
        figures={[
          { label: t(labels.amount), amount: view.amount, caption: caption.filter(Boolean).join('\n') },
          {
            label: t('pay_unusedAdvance'),
            amount: unused,
            caption: isUsed ? '' : t('pay_unusedCaption'),
            tone: isUsed ? 'muted' : 'plain',
          },
        ]}
      />
      {view.cancelReason ? (
        <Note icon="ban">
          {t('sales_cancelledOn', { date: momentText(view.cancelledAt), reason: view.cancelReason })}
        </Note>
      ) : null}
    </>
  );
}
