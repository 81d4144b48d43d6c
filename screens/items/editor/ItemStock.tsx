import { useT } from '@/core/messages/useT';
import { Segmented } from '@/ui/controls/Segmented';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { ItemFieldFrame, ItemFieldPair, ItemFormCard, ItemInput, type ItemPartProps } from './ItemFields';
import { OpeningQty, trackingWays } from './OpeningQty';

/** A way that the company has turned off still shows on an item that uses it, so that the item can be moved off it. */
function TrackingChoice({ editor: { tracking } }: ItemPartProps) {
  const t = useT();
  const offered = new Set(['none', ...tracking.choices, tracking.value] as const);
  return (
    <FieldWithHelp label={t('bs_trackingTitle')} help={t('bs_trackingHelp')}>
      <Segmented
        label={t('bs_trackingTitle')}
        value={tracking.value}
        options={[...offered].map((id) => ({ id, label: t(trackingWays[id].label), icon: trackingWays[id].icon }))}
        onChange={tracking.set}
      />
    </FieldWithHelp>
  );
}

export function ItemStock({ editor }: ItemPartProps) {
  const t = useT();
  const { show, values } = editor;
  const { comesWithBill } = editor.target;
  const hint = comesWithBill ? 'items_comesWithBill' : 'items_sectionStockHint';
  return (
    // Of an item that bills have moved since, the opening quantity is not how much there is.
    <ItemFormCard title={t('items_sectionStock')} hint={editor.openingAndSince ? undefined : t(hint)}>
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
          {!comesWithBill && (
            <ItemFieldPair>
              <OpeningQty editor={editor} />
              {show.cost && (
                <ItemInput
                  editor={editor}
                  field="openingPrice"
                  as="money"
                  placeholder={editor.usualCost || '0.00'}
                  hint={editor.lacksCost ? t('items_openingWithoutCost') : undefined}
                />
              )}
            </ItemFieldPair>
          )}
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
