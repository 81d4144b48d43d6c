import { useT } from '@/core/messages/useT';
import { formatIndian } from '@/domain/money/indianFormat';
import { type PriceField, priceInclusiveField } from '@/features/items/editor/counterPrice';
import { Chip } from '@/ui/controls/Chip';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { ItemFieldFrame, ItemFieldPair, ItemFormCard, ItemInput, type ItemPartProps } from './ItemFields';

const discountTypes = [
  { id: 'percent', label: 'items_discTypePercent' },
  { id: 'amount', label: 'items_discTypeAmount' },
] as const;

function Price({ editor, field }: ItemPartProps & { readonly field: PriceField }) {
  const t = useT();
  const flag = priceInclusiveField(field);
  const hint = field === 'purchasePrice' ? editor.costHints.purchasePrice : undefined;
  const other = editor.counterPrice(field);
  const side = other?.inclusive ? 'items_customerPays' : 'items_withoutGstIs';
  const text = other?.aboveMrp && editor.show.mrp ? 'items_paysAboveMrp' : side;
  const caption = other && t(text, { amount: formatIndian(other.value), mrp: editor.label('mrp') });
  return (
    <ItemInput editor={editor} field={field} as="money" placeholder="0.00" hint={hint && t(hint)}>
      <SwitchRow
        label={t('items_priceIncludesGst')}
        caption={caption ?? undefined}
        value={editor.values[flag]}
        onChange={(on) => editor.set(flag, on)}
      />
    </ItemInput>
  );
}

function Discount({ editor }: ItemPartProps) {
  const t = useT();
  const type = editor.values.saleDiscountType;
  return (
    <ItemInput editor={editor} field="saleDiscount" as="number" placeholder="0">
      <Wrap label={editor.label('saleDiscountType')}>
        {discountTypes.map(({ id, label }) => (
          <Chip key={id} on={id === type} label={t(label)} onPress={() => editor.set('saleDiscountType', id)} />
        ))}
      </Wrap>
    </ItemInput>
  );
}

function Tax({ editor }: ItemPartProps) {
  const t = useT();
  const { taxGroupId, gstRate } = editor.values;
  // Shows the errors of the tax rates at this field. The rates have no field of their own: choosing a tax sets them.
  const wrongRate = (['gstRate', 'cessRate'] as const).find((rate) => editor.error(rate));
  return (
    <ItemFieldFrame
      editor={editor}
      field={wrongRate ?? 'taxGroupId'}
      hint={editor.lacksRate ? t('items_noGstHint') : undefined}
    >
      <OptionPicker
        label={editor.label('taxGroupId')}
        options={editor.taxGroups.map(({ id, name, components }) => ({ value: id, label: name, subtitle: components }))}
        value={taxGroupId}
        // Shown if the item's tax is not among the options, e.g. because the tax was deleted, or because the item was
        // imported with a rate only.
        unlisted={gstRate === '0' ? '' : `${gstRate}%`}
        placeholder={t('items_noGst')}
        onPick={editor.selectTaxGroup}
      />
    </ItemFieldFrame>
  );
}

export function ItemPricing({ editor }: ItemPartProps) {
  const t = useT();
  const { show, values } = editor;
  return (
    <ItemFormCard title={t('items_sectionPricing')} hint={t('items_sectionPricingHint')}>
      {show.taxGroup && <Tax editor={editor} />}
      {editor.lacksTaxField && <Note icon="info">{t('items_noGstSetting')}</Note>}
      {show.mrp && (
        <ItemFieldPair>
          <ItemInput editor={editor} field="mrp" as="money" placeholder="0.00" />
          {show.taxOnMrp && (
            <ItemFieldFrame editor={editor} field="taxOnMrp">
              <Wrap>
                <ThemedSwitch
                  label={editor.label('taxOnMrp')}
                  value={values.taxOnMrp}
                  onChange={(on) => editor.set('taxOnMrp', on)}
                />
              </Wrap>
            </ItemFieldFrame>
          )}
        </ItemFieldPair>
      )}
      {show.mrpDiscounts && (
        <ItemFieldPair>
          <ItemInput editor={editor} field="mrpSaleDiscPct" as="number" placeholder="0" />
          <ItemInput editor={editor} field="mrpWholesaleDiscPct" as="number" placeholder="0" />
        </ItemFieldPair>
      )}
      <ItemFieldPair>
        <Price editor={editor} field="salePrice" />
        <Discount editor={editor} />
      </ItemFieldPair>
      {show.purchasePrice && (
        <ItemFieldPair>
          <Price editor={editor} field="purchasePrice" />
        </ItemFieldPair>
      )}
      {show.wholesale && (
        <ItemFieldPair>
          <Price editor={editor} field="wholesalePrice" />
          <ItemInput editor={editor} field="wholesaleMinQty" as="number" placeholder="0" />
        </ItemFieldPair>
      )}
    </ItemFormCard>
  );
}
