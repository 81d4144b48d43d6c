import { useEffect, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { useStockAdjustForm } from '@/features/items/actions/useStockAdjustForm';
import type { ItemEditor } from '@/features/items/editor/useItemEditor';
import { Button } from '@/ui/controls/Button';
import { PickerField } from '@/ui/fields/PickerField';
import { useKeepInView } from '@/ui/page/keepInView';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { AdjustStockSheet } from '../actions/AdjustStockSheet';
import { ItemFieldFrame, ItemInput, type ItemPartProps } from './ItemFields';

export const trackingWays = {
  none: { label: 'bs_trackNone', icon: 'package' },
  batch: { label: 'bs_trackBatch', icon: 'layers' },
  serial: { label: 'bs_trackSerial', icon: 'barcode' },
} as const;

const openingStyles = themed(({ space }) => ({ field: { gap: space[2] } }));

/** Where a count belongs. What is typed into the form around stays. */
function AdjustInstead({ item }: { readonly item: NonNullable<ItemEditor['item']> }) {
  const t = useT();
  const adjust = useStockAdjustForm();
  return (
    <Wrap>
      <Button variant="soft" icon="boxes" label={t('adjustStock')} onPress={() => adjust.openFor(item)} />
      <AdjustStockSheet adjust={adjust} fromItemForm />
    </Wrap>
  );
}

function TrackedQty({ editor, hint }: ItemPartProps & { readonly hint?: string }) {
  const t = useT();
  const { tracking, values } = editor;
  const madeOf = tracking.value === 'batch' ? t('bs_tabBatches') : tracking.labels.serial;
  const ofNames = values.openingBeside[tracking.value] ? t('bs_openingBeside') : !hint && t('bs_openingHelp');
  return (
    <ItemFieldFrame editor={editor} field="openingQty" hint={[hint, ofNames].filter(Boolean).join(' ')}>
      <PickerField
        label={editor.label('openingQty')}
        value={values.openingQty || '0'}
        right={<StatusBadge tone="primary" icon={trackingWays[tracking.value].icon} label={madeOf} />}
        onPress={tracking.openOpening}
      />
    </ItemFieldFrame>
  );
}

/** The stock on the first day. Once bills have moved it, whoever has counted the shelf is led away from here. */
export function OpeningQty({ editor }: ItemPartProps) {
  const styles = useStyles(openingStyles);
  const t = useT();
  const canAdjust = useCan(Perm.stockAdjust);
  const { item, openingAndSince, target, tracking } = editor;
  const hint = openingAndSince ? t('items_openingAndSince', { qty: openingAndSince }) : undefined;

  const view = useRef<ViewInstance>(null);
  const keepInView = useKeepInView();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the form that opens is scrolled
  useEffect(() => {
    if (target.toOpening) keepInView(view.current);
  }, []);
  return (
    <View ref={view} style={styles.field}>
      {tracking.openingReadOnly ? (
        <TrackedQty editor={editor} hint={hint} />
      ) : (
        <ItemInput editor={editor} field="openingQty" as="number" placeholder="0" hint={hint} />
      )}
      {item && openingAndSince && canAdjust && <AdjustInstead item={item} />}
    </View>
  );
}
