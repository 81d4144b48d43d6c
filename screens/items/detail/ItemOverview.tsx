import { useT } from '@/core/messages/useT';
import type { ItemCommands } from '@/features/items/actions/useItemCommands';
import { itemEditorPath } from '@/features/items/itemEditorPath';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { RecordButtons } from '../../shared/page/RecordButtons';
import { RecordTitle } from '../../shared/page/RecordHead';
import { PictureGallery } from '../pictures/PictureGallery';
import { ItemFacts, ReservedBy, StockByGodown } from './ItemCards';
import { type ItemDetailPartProps, ItemTiles } from './ItemTiles';

export interface ItemOverviewProps extends ItemDetailPartProps {
  readonly commands: ItemCommands;
}

function Badges({ detail: { isService, tracksStock, godown }, item }: ItemDetailPartProps) {
  const t = useT();
  return (
    <Wrap>
      {isService ? (
        <StatusBadge tone="info" icon="wrench" label={t('itemService')} />
      ) : (
        <StatusBadge tone="neutral" icon="package" label={t('itemProduct')} />
      )}
      {!item.isActive && <StatusBadge tone="neutral" icon="archive" label={t('items_inactive')} />}
      {item.categoryName && <StatusBadge tone="primary" icon="tags" label={item.categoryName} />}
      {godown.enabled && tracksStock && (
        <StatusBadge
          tone="neutral"
          icon="warehouse"
          label={godown.name === null ? t('items_allGodowns') : t('items_godownIs', { name: godown.name })}
        />
      )}
    </Wrap>
  );
}

function Actions({ detail: { canEdit, canAdjust, tracksStock }, item, commands }: ItemOverviewProps) {
  const t = useT();
  const navigate = useNavigate();
  const { adjust, canDuplicate } = commands.actions;
  const adjustable = canAdjust && tracksStock;
  const copyable = canEdit && canDuplicate(item);
  const edit = () => navigate(itemEditorPath({ id: item.id }));
  return (
    <RecordButtons
      buttons={[
        canEdit && { variant: 'primary', icon: 'edit', label: t('sc_edit'), onPress: edit },
        adjustable && { variant: 'soft', icon: 'boxes', label: t('adjustStock'), onPress: () => adjust.openFor(item) },
        copyable && { icon: 'copy', label: t('duplicateItem'), onPress: () => commands.duplicate(item) },
      ]}
    />
  );
}

/** The part of an item's page above its transactions. */
export function ItemOverview(props: ItemOverviewProps) {
  const { detail, item } = props;
  return (
    <>
      <RecordTitle title={item.name}>
        <Badges {...props} />
      </RecordTitle>
      <PictureGallery itemId={item.id} name={item.name} />
      {detail.error ? <ReadFailed error={detail.error} retry={detail.retry} /> : null}
      <ItemTiles {...props} />
      <Actions {...props} />
      <ItemFacts {...props} />
      {detail.branchCount > 1 && detail.branchStock.length > 0 && <StockByGodown detail={detail} />}
      {detail.reservedLines.length > 0 && <ReservedBy detail={detail} />}
    </>
  );
}
