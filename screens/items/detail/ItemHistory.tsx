import { type ReactElement, useCallback } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { Decimal } from '@/domain/money/decimal';
import { itemTxnPath } from '@/features/items/detail/itemTxnText';
import { type ListedItemTxn, useItemTransactions } from '@/features/items/detail/useItemTransactions';
import { itemEditorPath } from '@/features/items/itemEditorPath';
import { reportFileMessage } from '@/features/reports/output/outputJob';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { List, type RowPlace } from '@/ui/lists/List';
import { ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useDocRowSheets } from '../../documents/view/useDocRowSheets';
import type { ItemDetailPartProps } from './ItemTiles';
import { ItemTxnLine } from './ItemTxnLine';

interface ItemHistoryProps extends ItemDetailPartProps {
  /**
   * Content above and below the transactions, which scrolls with them. Passed as finished elements, so that typing into
   * the search does not render it again.
   */
  readonly above: ReactElement;
  readonly below: ReactElement;
}

const historyStyles = themed(({ space, target }) => ({
  above: { gap: space[3], paddingBottom: space[3] },
  below: { gap: space[3], paddingTop: space[4] },
  heading: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: target.min, marginTop: space[2] },
  title: { flex: 1 },
  none: { paddingVertical: space[6], textAlign: 'center' },
}));

/**
 * Draws the content of an item's page as one list. Its rows are the item's transactions. Everything else on the page is
 * passed as `above` and `below`, and becomes the header and footer of the list.
 */
export function ItemHistory({ detail, item, above, below }: ItemHistoryProps) {
  const styles = useStyles(historyStyles);
  const t = useT();
  const { fmtQty, godown, canEdit } = detail;
  const { id, unitDecimals } = item;
  const list = useItemTransactions({
    itemId: id,
    itemName: item.name,
    branchId: godown.branchId,
    showGodown: godown.enabled,
    baseUnit: item.unitCode ?? '',
    fmtQty: useCallback((qty: Decimal) => fmtQty(qty, unitDecimals), [fmtQty, unitDecimals]),
  });
  const exporting = useAction(async () => reportFileMessage(await list.exportExcel()));

  const { text } = list;
  const { open: openMenu, sheets } = useDocRowSheets();
  const renderRow = useCallback(
    (row: ListedItemTxn, { first, last }: RowPlace) => {
      const path = row.source === 'opening' && canEdit ? itemEditorPath({ id }) : itemTxnPath(row);
      return <ItemTxnLine row={row} text={text} first={first} last={last} path={path} onMenu={openMenu} />;
    },
    [text, canEdit, id, openMenu],
  );

  const header = (
    <View style={styles.above}>
      {above}
      <View style={styles.heading}>
        <Text variant="heading" accessibilityRole="header" aria-level={2} style={styles.title}>
          {t('itx_title')}
        </Text>
        {list.canExport && !list.empty && (
          <Button
            variant="secondary"
            icon="file-text"
            label={t('ptx_excel')}
            busy={exporting.busy}
            onPress={() => exporting.run()}
          />
        )}
      </View>
      <SearchField value={list.search} onChangeText={list.setSearch} placeholder={t('itx_search')} />
    </View>
  );
  const none = list.isLoading ? null : (
    <Text variant="muted" style={styles.none}>
      {t(list.empty ? 'itx_empty' : 'itx_noMatches')}
    </Text>
  );
  return (
    <>
      <List
        // Not `list.listKey`, which changes with the search: the page would jump to its top at each key typed, away
        // from the search box.
        listKey={id}
        total={list.error ? 0 : list.total}
        rowAt={list.rowAt}
        renderRow={renderRow}
        onVisible={list.onVisible}
        header={header}
        empty={list.error ? <ReadFailed error={list.error} retry={list.retry} /> : none}
        footer={<View style={styles.below}>{below}</View>}
      />
      {sheets}
    </>
  );
}
