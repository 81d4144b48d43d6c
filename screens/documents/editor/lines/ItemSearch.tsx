import { memo, useLayoutEffect } from 'react';
import { type TextInputSubmitEditingEvent, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { fixedString } from '@/domain/money/decimal';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { useUnchanged } from '@/features/documents/editor/view/useUnchanged';
import { stockStatus } from '@/features/items/stockStatus';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { selectText } from '@/ui/fields/selectText';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { PickRows, type PickRowsProps } from '../../../shared/fields/PickRows';
import { CameraButton } from './CameraButton';
import { ScanProblems } from './ScanProblems';

const searchStyles = themed(({ colors, fontWeight, space }) => ({
  line: { flexDirection: 'row', gap: space[2] },
  box: { flex: 1 },
  short: { color: colors.danger, fontWeight: fontWeight.semibold },
}));

export interface ItemSearchBoxProps {
  readonly e: DocumentEditor;
  /** Whether a new line is being entered. Only then is there a camera button. */
  readonly quick: boolean;
  readonly onEnter: (typed: string) => void;
  readonly onCameraAdded: () => void;
}

/**
 * The text box to search or scan an item. The list of items is only read from the database while this box is mounted.
 */
export function ItemSearchBox({ e, quick, onEnter, onCameraAdded }: ItemSearchBoxProps) {
  const styles = useStyles(searchStyles);
  const t = useT();
  const { setItemSearchOpen } = e;
  // A layout effect, because the first frame would otherwise show an empty list as if there were no items.
  useLayoutEffect(() => {
    setItemSearchOpen(true);
    return () => setItemSearchOpen(false);
  }, [setItemSearchOpen]);

  const scanning = quick && e.show.directBarcodeScan;
  function enter({ nativeEvent, target }: TextInputSubmitEditingEvent) {
    if (scanning && e.presentation === 'page') {
      // Empties the text box at once, because the next code can arrive before this one is looked up.
      e.setItemSearch('');
      void e.scanBarcode(nativeEvent.text);
      return;
    }
    // The next key or code replaces the text, whether or not it is a code.
    if (scanning) selectText?.(target);
    onEnter(nativeEvent.text);
  }
  return (
    <>
      <View style={styles.line}>
        <View style={styles.box}>
          <SearchField
            autoFocus
            placeholder={t('sales_itemPlaceholder')}
            value={e.itemSearch}
            onChangeText={e.setItemSearch}
            blurOnSubmit={!scanning}
            onSubmitEditing={enter}
          />
        </View>
        {quick && e.show.barcode && (
          <CameraButton compact title={t('scan_titleItems')} scan={e.batchSerial.scan} onAdded={onCameraAdded} />
        )}
      </View>
      <ScanProblems scans={e.scans} />
    </>
  );
}

export interface ItemRowsProps extends Pick<PickRowsProps, 'first'> {
  readonly e: DocumentEditor;
  readonly lineKey: string;
  readonly onPicked: () => void;
}

const itemsView = ({ e, ...own }: ItemRowsProps) => ({
  ...own,
  items: e.itemRows,
  waiting: e.itemFetching && e.itemRows.length === 0,
  fmtQty: e.fmtQty,
  returnable: e.returnableIds,
  pickItem: e.pickItem,
});

const FoundItems = memo(function FoundItems(view: ReturnType<typeof itemsView> & { prices: (string | null)[] }) {
  const styles = useStyles(searchStyles);
  const t = useT();
  function pick(item: (typeof view.items)[number]) {
    view.pickItem(view.lineKey, item);
    view.onPicked();
  }
  const rows = view.items.map((item, at) => {
    const codes = [item.sku, item.hsnSac].filter(Boolean).join(' · ');
    const status = stockStatus(item);
    const stock = t('sales_stockN', { qty: view.fmtQty(item.stock, item.unitDecimals), unit: item.unitCode ?? '' });
    const price = view.prices[at];
    if (view.returnable && !view.returnable.has(item.id)) {
      return { id: item.id, title: item.name, caption: t('ret_notOnBill'), onPress: () => pick(item) };
    }
    return {
      id: item.id,
      title: item.name,
      caption:
        status === 'untracked' ? (
          codes
        ) : (
          <>
            {codes && `${codes} · `}
            {status === 'ok' ? stock : <Text variant="caption" style={styles.short}>{`⚠ ${stock}`}</Text>}
          </>
        ),
      right: price && <AmountText value={price} />,
      onPress: () => pick(item),
    };
  });
  return <PickRows rows={rows} fetching={view.waiting} none={t('items_noMatches')} first={view.first} />;
});

/** The items that the search has found, with the prices that they would have on this line. */
export function ItemRows(props: ItemRowsProps) {
  const { e, lineKey } = props;
  const prices = e.itemRows.map((item) => e.priceOf(item, lineKey)).map((price) => price && fixedString(price, 2));
  return <FoundItems {...itemsView(props)} prices={useUnchanged(prices)} />;
}

/** The saved expense items that match the search. The typed name can also be used as it is, or saved as a new item. */
export function ExpenseItemRows(props: ItemRowsProps & { readonly onAdd: (name: string) => void }) {
  const { e, lineKey, first, onPicked } = props;
  const t = useT();
  const name = e.itemSearch.trim();
  const rows = e.expenseItems.rows.map((item) => ({
    id: item.id,
    title: item.name,
    right: !item.price.isZero() && <AmountText value={fixedString(item.price, 2)} />,
    onPress() {
      e.expenseItems.pick(lineKey, item);
      onPicked();
    },
  }));

  function enterName() {
    e.dispatch({ type: 'setLine', key: lineKey, patch: { name, expenseItemId: null } });
    if (e.state.quick.key === lineKey && e.state.quick.qty === '')
      e.dispatch({ type: 'setQty', key: lineKey, qty: '1' });
    onPicked();
  }

  const none = t(name ? 'items_noMatches' : 'exp_noItems');
  return (
    <>
      <PickRows rows={rows} fetching={e.itemFetching} none={none} first={first} />
      {name !== '' && (
        <Button
          ref={rows.length === 0 ? first : undefined}
          variant="secondary"
          icon="check"
          label={name}
          onPress={enterName}
        />
      )}
      <Button variant="soft" icon="plus" label={t('exp_addItem')} onPress={() => props.onAdd(name)} />
    </>
  );
}
