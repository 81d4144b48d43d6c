import { useEffect, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Segmented } from '@/ui/controls/Segmented';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { PickerField } from '@/ui/fields/PickerField';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { useKeepInView } from '@/ui/page/keepInView';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { ItemFieldFrame, ItemFieldPair, ItemFormCard, ItemInput, type ItemPartProps } from './ItemFields';

const trackingKinds = {
  none: { label: 'bs_trackNone', icon: 'package' },
  batch: { label: 'bs_trackBatch', icon: 'layers' },
  serial: { label: 'bs_trackSerial', icon: 'barcode' },
} as const;

/**
 * The choice between batches, serial numbers and neither. The item's current choice is offered even if the company has
 * turned it off.
 */
function TrackingChoice({ editor: { tracking } }: ItemPartProps) {
  const t = useT();
  const offered = new Set(['none', ...tracking.choices, tracking.value] as const);
  return (
    <FieldWithHelp label={t('bs_trackingTitle')} help={t('bs_trackingHelp')}>
      <Segmented
        label={t('bs_trackingTitle')}
        value={tracking.value}
        options={[...offered].map((id) => ({ id, label: t(trackingKinds[id].label), icon: trackingKinds[id].icon }))}
        onChange={tracking.set}
      />
    </FieldWithHelp>
  );
}

/** The opening quantity. For an item with batches or serial numbers, it is a button that opens their dialog. */
function OpeningQty({ editor }: ItemPartProps) {
  const t = useT();
  const { openingAndSince: qty, tracking, values } = editor;
  const hint = qty ? t('items_openingAndSince', { qty }) : undefined;
  if (!tracking.openingReadOnly)
    return (
      <ItemInput
        editor={editor}
        field="openingQty"
        as="number"
        placeholder="0"
        autoFocus={editor.target.toOpening}
        hint={hint}
        right={<Text variant="muted">{editor.unitCode}</Text>}
      />
    );
  const trackingLabel = tracking.value === 'batch' ? t('bs_tabBatches') : tracking.labels.serial;
  return (
    <ItemFieldFrame
      editor={editor}
      field="openingQty"
      hint={values.openingExcess[tracking.value] ? t('bs_openingBeside') : (hint ?? t('bs_openingHelp'))}
    >
      <PickerField
        label={editor.label('openingQty')}
        value={values.openingQty || '0'}
        right={<StatusBadge tone="primary" icon={trackingKinds[tracking.value].icon} label={trackingLabel} />}
        onPress={tracking.openOpening}
      />
    </ItemFieldFrame>
  );
}

function Opening({ editor }: ItemPartProps) {
  const t = useT();
  const view = useRef<ViewInstance>(null);
  const keepInView = useKeepInView();
  const hint = editor.costHints.openingPrice;
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls only once, when the form opens
  useEffect(() => {
    if (editor.target.toOpening) keepInView(view.current);
  }, []);
  return (
    <View ref={view}>
      <ItemFieldPair>
        <OpeningQty editor={editor} />
        {editor.show.cost && (
          <ItemInput
            editor={editor}
            field="openingPrice"
            as="money"
            placeholder={editor.usualCost || '0.00'}
            hint={hint && t(hint)}
          />
        )}
      </ItemFieldPair>
    </View>
  );
}

export function ItemStock({ editor }: ItemPartProps) {
  const t = useT();
  const { show, values } = editor;
  const { comesWithBill } = editor.target;
  const hint = comesWithBill ? 'items_comesWithBill' : 'items_sectionStockHint';
  return (
    <ItemFormCard title={t('items_sectionStock')} hint={t(hint)}>
      <ItemFieldFrame editor={editor} field="trackStock">
        <SwitchRow
          label={t(values.trackStock ? 'items_stockOn' : 'items_stockOff')}
          value={values.trackStock}
          onChange={(on) => editor.set('trackStock', on)}
        />
      </ItemFieldFrame>
      {editor.tracking.show && <TrackingChoice editor={editor} />}
      {show.stockFields && (
        <>
          {!comesWithBill && <Opening editor={editor} />}
          <ItemFieldPair>
            {!comesWithBill && <ItemInput editor={editor} field="openingAsOf" as="day" />}
            <ItemInput editor={editor} field="minStock" as="number" placeholder="0" />
          </ItemFieldPair>
          {show.location && <ItemInput editor={editor} field="location" />}
        </>
      )}
    </ItemFormCard>
  );
}
