import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { transferQtyIn } from '@/features/stock/transfers/transferQty';
import { transferWay } from '@/features/stock/transfers/transferWay';
import { useStockTransferView } from '@/features/stock/transfers/useStockTransferView';
import { ListRow } from '@/ui/lists/ListRow';
import { Card } from '@/ui/page/Card';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { ReadFailed } from '@/ui/page/PageStates';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../../shared/lists/RowCard';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { RecordButtons } from '../../shared/page/RecordButtons';
import { RecordGone } from '../../shared/page/RecordGone';
import { DeleteTransferSheet } from './DeleteTransferSheet';
import { TransferShareSheet } from './TransferShareSheet';

const viewStyles = themed(({ space }) => ({
  head: { gap: space[1] },
  qty: { fontVariant: ['tabular-nums'] },
}));

function Transfer({ id, model }: { readonly id: string; readonly model: ReturnType<typeof useStockTransferView> }) {
  const styles = useStyles(viewStyles);
  const t = useT();
  const [sharing, setSharing] = useState(false);
  const lockedDay = useLockedDay();
  const { view, deletion } = model;
  if (!view) return <RecordGone id={id} icon="repeat" title={t('xferStock_notFound')} />;
  const locked = lockedDay(view.date);
  return (
    <>
      <Card style={styles.head}>
        <Text variant="heading">{transferWay(view)}</Text>
        <Text variant="muted">{`${t('xferStock_transferredDate')}: ${dmyDate(view.date)}`}</Text>
        {view.deleted && <StatusBadge tone="danger" icon="trash" label={t('xferStock_deletedBadge')} />}
      </Card>
      <RowCard>
        {view.lines.map(({ lineNo, itemName, itemCode, qty, unit }, index) => (
          <ListRow
            key={lineNo}
            title={`${index + 1}. ${itemName}`}
            titleLines={3}
            subtitle={itemCode || undefined}
            right={<Text style={styles.qty}>{transferQtyIn(qty, unit)}</Text>}
          />
        ))}
      </RowCard>
      <Text variant="muted">
        {`${t('xferStock_totalItems', { count: view.lines.length })} · ${t('xferStock_totalQty', { qty: model.totalQty })}`}
      </Text>
      <RecordButtons
        buttons={[
          model.canExport && { icon: 'file-text', label: t('xferStock_xls'), onPress: () => void model.xls() },
          { icon: 'printer', label: t('print_print'), onPress: () => void model.print() },
          model.canShare && { icon: 'share', label: t('xferStock_share'), onPress: () => setSharing(true) },
        ]}
      />
      {!view.deleted && <Text variant="caption">{t('xferStock_noEdit')}</Text>}
      {!view.deleted && <LockedDayNote locked={locked} />}
      <RecordButtons
        buttons={[
          deletion.allowed &&
            !view.deleted &&
            !locked && {
              icon: 'trash',
              variant: 'danger',
              label: t('xferStock_delete'),
              onPress: () => deletion.ask(id),
            },
        ]}
      />
      <DeleteTransferSheet deletion={deletion} />
      <TransferShareSheet
        open={sharing}
        onClose={() => setSharing(false)}
        onShare={(channel) => void model.share(channel)}
      />
    </>
  );
}

export function StockTransferViewScreen() {
  const t = useT();
  const back = useGoBack(paths.stockTransfers);
  const { id } = useRecordRoute();
  const model = useStockTransferView(id);
  const { error, retry, isLoading } = model;
  return (
    <Page header={<PageHeader title={t('xferStock_title')} onBack={back} />}>
      <PageBody>
        {error ? <ReadFailed error={error} retry={retry} /> : !isLoading && <Transfer id={id} model={model} />}
      </PageBody>
    </Page>
  );
}
