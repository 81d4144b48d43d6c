import { useCallback, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { transferWay } from '@/features/stock/transfers/transferWay';
import { type StockTransferListRow, useStockTransfers } from '@/features/stock/transfers/useStockTransfers';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { DeleteTransferSheet } from './DeleteTransferSheet';
import { ListFilters } from './ListFilters';
import { TransferRow } from './TransferRow';
import { TransferShareSheet } from './TransferShareSheet';

export function StockTransfersScreen() {
  const t = useT();
  const navigate = useNavigate();
  const back = useGoBack(paths.godowns);
  const list = useStockTransfers();
  const lockedDay = useLockedDay();
  const [menuRow, setMenuRow] = useState<StockTransferListRow | null>(null);
  const [shared, setShared] = useState<StockTransferListRow | null>(null);

  const open = useCallback((row: StockTransferListRow) => navigate(paths.stockTransferView(row.id)), [navigate]);
  const renderRow = useCallback(
    (row: StockTransferListRow, { first, last }: RowPlace) => (
      <TransferRow row={row} first={first} last={last} onPress={open} onLongPress={setMenuRow} />
    ),
    [open],
  );

  const locked = lockedDay(menuRow?.date);

  function body() {
    if (list.error) return <ReadFailed error={list.error} retry={list.retry} />;
    if (list.loading) return null;
    if (!list.enabled)
      return <EmptyState icon="warehouse" title={t('godown_offTitle')} body={t('xferStock_err_off')} />;
    const none = <EmptyState icon="repeat" title={t('xferStock_empty')} body={t('xferStock_emptyBody')} />;
    return (
      <List
        listKey={list.listKey}
        total={list.total}
        rowAt={list.rowAt}
        renderRow={renderRow}
        onVisible={list.onVisible}
        header={<ListFilters list={list} />}
        empty={list.isLoading ? <Loading /> : none}
        bottom={FAB_ROOM}
      />
    );
  }

  return (
    <Page
      header={<PageHeader title={t('xferStock_listTitle')} onBack={back} />}
      fab={
        list.canTransfer && {
          label: t('godown_transfer'),
          icon: 'repeat',
          onPress: () => navigate(paths.stockTransferNew),
        }
      }
    >
      {body()}
      <ActionSheet
        open={menuRow !== null}
        title={menuRow ? transferWay(menuRow) : ''}
        onClose={() => setMenuRow(null)}
        actions={[
          list.canShare && { label: t('xferStock_share'), icon: 'share', onPress: () => setShared(menuRow) },
          list.deletion.allowed &&
            !locked && {
              label: t('xferStock_delete'),
              icon: 'trash',
              danger: true,
              onPress: () => list.deletion.ask(menuRow?.id ?? null),
            },
        ]}
      >
        <LockedDayNote locked={locked} />
      </ActionSheet>
      <DeleteTransferSheet deletion={list.deletion} />
      <TransferShareSheet
        open={shared !== null}
        onClose={() => setShared(null)}
        onShare={(channel) => shared && void list.share(shared, channel)}
      />
    </Page>
  );
}
