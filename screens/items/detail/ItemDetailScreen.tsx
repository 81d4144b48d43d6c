import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useItemCommands } from '@/features/items/actions/useItemCommands';
import { useItemDetail } from '@/features/items/detail/useItemDetail';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { RecordHistory } from '../../activity/RecordHistory';
import { ItemTrackingCard } from '../../stock/tracking/ItemTrackingCard';
import { AdjustStockSheet } from '../actions/AdjustStockSheet';
import { DeleteItemSheet } from '../actions/DeleteItemSheet';
import { ItemHistory } from './ItemHistory';
import { ItemOverview, type ItemOverviewProps } from './ItemOverview';

const wide = { flexGrow: 1 };

function Footer({ detail, item, commands }: ItemOverviewProps) {
  const t = useT();
  return (
    <>
      {!detail.isService && <ItemTrackingCard item={item} />}
      {detail.canEdit && (
        <Wrap>
          <Button
            variant="ghost"
            style={wide}
            icon={item.isActive ? 'archive' : 'restore'}
            label={t(item.isActive ? 'items_deactivate' : 'items_activate')}
            onPress={() => commands.setActive(item, !item.isActive)}
          />
          <Button
            variant="ghost"
            style={wide}
            icon="trash"
            label={t('deleteItem')}
            onPress={() => commands.remove(item)}
          />
        </Wrap>
      )}
      <RecordHistory id={item.id} />
    </>
  );
}

export function ItemDetailScreen({ id }: { readonly id: string }) {
  const t = useT();
  const goBack = useGoBack(paths.items);
  const detail = useItemDetail(id);
  const commands = useItemCommands({ onDeleted: goBack });
  const { item } = detail;

  function content() {
    if (item) {
      const parts = { detail, item, commands };
      return (
        <ItemHistory detail={detail} item={item} above={<ItemOverview {...parts} />} below={<Footer {...parts} />} />
      );
    }
    if (detail.error) return <ReadFailed error={detail.error} retry={detail.retry} />;
    if (detail.isLoading) return <Loading />;
    return <EmptyState icon="inbox" title={t('items_notFound')} body={t('items_notFoundBody')} />;
  }

  return (
    <Page header={<PageHeader title={t('items')} onBack={goBack} />}>
      {content()}
      <AdjustStockSheet adjust={commands.actions.adjust} />
      <DeleteItemSheet commands={commands} />
    </Page>
  );
}
