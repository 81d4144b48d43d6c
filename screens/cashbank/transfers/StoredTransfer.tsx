import { useT } from '@/core/messages/useT';
import type { StoredTransferView } from '@/features/cashbank/transfers/storedTransferView';
import { Fact } from '@/ui/text/Fact';
import { RecordCard } from '../../documents/view/RecordCard';

/** Shows the stored version of a transfer that was changed, e.g. on another device, while it was being edited here. */
export function StoredTransfer({ transfer }: { readonly transfer: StoredTransferView }) {
  const t = useT();
  const { label, accounts, amount, date, description } = transfer;
  return (
    <RecordCard title={t(label)}>
      {'corrected' in accounts ? (
        accounts.corrected && <Fact label={t('xfer_accountName')} value={accounts.corrected} />
      ) : (
        <>
          <Fact label={t('xfer_from')} value={accounts.from ?? t('xfer_cash')} />
          <Fact label={t('xfer_to')} value={accounts.to ?? t('xfer_cash')} />
        </>
      )}
      <Fact label={t('xfer_amount')} value={amount.text} />
      <Fact label={t('xfer_date')} value={date} />
      <Fact label={t('xfer_description')} value={description} />
    </RecordCard>
  );
}
