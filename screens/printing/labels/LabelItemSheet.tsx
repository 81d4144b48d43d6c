import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useScannerAvailable } from '@/core/scanner/cameraScanner';
import { useCodeScanner } from '@/core/scanner/codeScanner';
import { Perm } from '@/domain/company/permissions';
import { useQtyFormat } from '@/features/items/useQtyFormat';
import { barcodeAmount } from '@/features/printing/labels/barcodeFields';
import type { BarcodeItem } from '@/features/printing/labels/barcodeItem';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { plainText } from '@/features/shared/values/plainText';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { CameraScanner } from '@/ui/scanner/CameraScanner';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { PickRows, useFirstRow } from '../../shared/fields/PickRows';
import { HandScanner } from '../../shared/scanning/HandScanner';

const sheetStyles = themed(({ space }) => ({
  top: { flexDirection: 'row', gap: space[2] },
  wide: { flex: 1 },
}));

/** Picks the item for a label, by name or with a scanner. The sheet is open while it is mounted. */
export function LabelItemSheet({
  model,
  onClose,
}: {
  readonly model: BarcodeGeneratorModel;
  readonly onClose: () => void;
}) {
  const styles = useStyles(sheetStyles);
  const t = useT();
  const navigate = useNavigate();
  const fmtQty = useQtyFormat();
  const { search, setSearch, rows, showCost, showStock, fetching, failed } = model.picker;
  const { first, toFirst } = useFirstRow(fetching);
  const hasCamera = useScannerAvailable();
  const [scanning, setScanning] = useState(false);
  const [scanned, setScanned] = useState('');

  function lookUp(code: string) {
    setScanned(code.trim());
    setSearch(code.trim());
  }
  const scanner = useCodeScanner(lookUp);

  function pick(item: BarcodeItem) {
    model.pickItem(item);
    setSearch('');
    onClose();
  }

  // The items with the scanned code. Empty during the search, which may still find a better match.
  const matches = scanned && !fetching ? rows.filter(({ code }) => plainText(code) === plainText(scanned)) : [];
  const exactMatches = matches.filter(({ code }) => code.trim() === scanned);
  // Two offline devices may have given the same code to two items. Both are listed then, and the user picks one.
  const scannedItem = exactMatches.length > 1 ? undefined : (exactMatches[0] ?? matches[0]);
  useEffect(() => {
    if (scannedItem) pick(scannedItem);
  });

  const listRows = rows.map((item) => ({
    id: item.id,
    title: (
      <>
        {item.name}
        {item.code !== '' && <Text variant="muted">{` (${item.code})`}</Text>}
      </>
    ),
    caption: [
      `${t('barcode_pickSalePrice')} ${barcodeAmount(item.salePrice)}`,
      ...(showCost ? [`${t('barcode_pickPurchasePrice')} ${barcodeAmount(item.purchasePrice)}`] : []),
      ...(showStock ? [`${t('barcode_pickStock')} ${item.stock ? fmtQty(item.stock, item.unitDecimals) : '-'}`] : []),
    ].join(' · '),
    selected: item.id === model.form.item?.id,
    onPress: () => pick(item),
  }));

  const top = (
    <View style={styles.top}>
      <View style={styles.wide}>
        <SearchField
          autoFocus
          placeholder={t('barcode_itemNamePh')}
          value={search}
          onChangeText={(text) => {
            setScanned('');
            setSearch(text);
          }}
          onSubmitEditing={toFirst}
        />
      </View>
      {hasCamera && (
        <Button
          variant="secondary"
          icon="camera"
          accessibilityLabel={t('scan_camera')}
          onPress={() => setScanning(true)}
        />
      )}
    </View>
  );
  const footer = useCan(Perm.itemsWrite) && (
    <Button
      variant="ghost"
      icon="plus"
      label={t('barcode_addItem')}
      style={styles.wide}
      onPress={() => {
        onClose();
        navigate(paths.itemNew);
      }}
    />
  );

  return (
    <>
      <HandScanner scanner={scanner} sheet="item">
        <Sheet open={!scanning} title={t('barcode_itemName')} top={top} footer={footer} onClose={onClose}>
          <PickRows rows={listRows} none={t('barcode_noItems')} first={first} fetching={fetching} failed={failed} />
        </Sheet>
      </HandScanner>
      <CameraScanner
        open={scanning}
        mode="single"
        title={t('scan_titleItemCode')}
        onScan={lookUp}
        onClose={() => setScanning(false)}
      />
    </>
  );
}
