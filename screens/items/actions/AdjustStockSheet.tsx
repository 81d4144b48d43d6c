import { View } from 'react-native';
import { useCan } from '@/core/company/permissions';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { StockAdjustForm } from '@/features/items/actions/useStockAdjustForm';
import { itemEditorPath } from '@/features/items/itemEditorPath';
import { showResult } from '@/features/shared/editing/useAction';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { Segmented } from '@/ui/controls/Segmented';
import { DayInput } from '@/ui/fields/DayInput';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { ErrorBanner } from '@/ui/page/ErrorBanner';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { BatchSheet } from '../../stock/tracking/BatchSheet';
import { SerialSheet } from '../../stock/tracking/SerialSheet';

interface AdjustStockSheetProps {
  readonly adjust: StockAdjustForm;
}

const sheetStyles = themed(({ fontSize, fontWeight }) => ({
  qty: { fontSize: fontSize.xl, fontWeight: fontWeight.semibold },
}));

function Tracked({ adjust }: AdjustStockSheetProps) {
  const t = useT();
  const byBatch = adjust.tracking === 'batch';
  return (
    <Wrap>
      <Button
        variant="secondary"
        icon={byBatch ? 'layers' : 'barcode'}
        label={byBatch ? t('bs_chooseBatches') : t('bs_enterSerials', { label: adjust.serialDialog.label })}
        onPress={adjust.openDialog}
      />
      <Text variant="muted">
        {byBatch
          ? t('bs_batchOf', { count: adjust.batches.length })
          : t('bs_serialOf', { count: adjust.serialNos.length })}
      </Text>
    </Wrap>
  );
}

/**
 * A button for stock that the shop had before it used the app. It opens the item's form, where such stock is entered as
 * opening stock. If it were added in this sheet, it would be booked as a profit.
 */
function OldStock({ adjust }: AdjustStockSheetProps) {
  const t = useT();
  const navigate = useNavigate();
  const canWrite = useCan(Perm.itemsWrite);
  // Hidden once serial numbers or batches are entered: this button closes the sheet, and the entries would be lost.
  if (!canWrite || adjust.values.reduce || adjust.batches.length + adjust.serialNos.length > 0) return null;
  function open() {
    adjust.close();
    navigate(itemEditorPath({ id: adjust.item?.id ?? null, toOpening: true }));
  }
  return <Button variant="soft" icon="edit" label={t('stockAdjust_old')} onPress={open} />;
}

function Fields({ adjust }: AdjustStockSheetProps) {
  const styles = useStyles(sheetStyles);
  const t = useT();
  const { values, set, preview, stockAfter, deltaError, costError, dateError, failed } = adjust;
  const errorText = (error: PlainMessageId | null) => (error ? t(error) : undefined);
  const failure = useErrorMark(failed !== null);
  return (
    <>
      <Text variant="muted">{adjust.item?.name}</Text>
      <Segmented
        label={t('stockAdjustTitle')}
        value={values.reduce ? 'reduce' : 'add'}
        options={[
          { id: 'add', label: t('stockAdjust_add'), icon: 'trending-up' },
          { id: 'reduce', label: t('stockAdjust_reduce'), icon: 'trending-down' },
        ]}
        onChange={(way) => set('reduce', way === 'reduce')}
      />
      {adjust.tracking !== 'none' && <Tracked adjust={adjust} />}
      {adjust.units.length > 1 && (
        <Segmented
          label={t('sales_colUnit')}
          value={values.factor}
          options={adjust.units.map(({ code, factor }) => ({ id: factor, label: code }))}
          onChange={(factor) => set('factor', factor)}
        />
      )}
      <SideBySide>
        <FieldWithHelp
          label={t(values.reduce ? 'stockAdjust_qtyReduce' : 'stockAdjust_totalQty')}
          help={t('stockAdjust_qtyHelp')}
          required
          error={errorText(deltaError)}
        >
          <NumberInput
            value={values.delta}
            placeholder="0"
            autoFocus={adjust.tracking === 'none'}
            editable={!adjust.qtyReadOnly}
            invalid={deltaError !== null}
            onChangeText={(text) => set('delta', text)}
            right={<Text variant="muted">{adjust.unitCode}</Text>}
            style={styles.qty}
          />
        </FieldWithHelp>
        {adjust.showCost && (
          <FieldWithHelp label={t('stockAdjust_atPrice')} help={t('items_adjustCostHelp')} error={errorText(costError)}>
            <MoneyInput
              value={values.cost}
              placeholder={adjust.lastCost || '0.00'}
              invalid={costError !== null}
              onChangeText={(text) => set('cost', text)}
            />
          </FieldWithHelp>
        )}
      </SideBySide>
      {adjust.showBranch && (
        <FieldWithHelp label={t('items_godown')} help={t('items_adjustGodownHelp')}>
          <Wrap label={t('items_godown')}>
            {adjust.branches.map(({ id, name }) => (
              <Chip
                key={id}
                on={id === values.branchId}
                label={name}
                icon="warehouse"
                onPress={() => set('branchId', id)}
              />
            ))}
          </Wrap>
        </FieldWithHelp>
      )}
      {stockAfter && (
        <Text accessibilityLiveRegion="polite">
          {t(preview ? 'stockAdjust_after' : 'sales_stockHint', { qty: stockAfter })}
        </Text>
      )}
      <Text variant="caption">{t(values.reduce ? 'stockAdjust_isLoss' : 'stockAdjust_isProfit')}</Text>
      <OldStock adjust={adjust} />
      <FieldWithHelp
        label={t('stockAdjust_date')}
        help={t('stockAdjust_dateHelp')}
        required
        error={errorText(dateError)}
      >
        <DayInput value={values.date} invalid={dateError !== null} onChangeText={(text) => set('date', text)} />
      </FieldWithHelp>
      <FieldWithHelp label={t('stockAdjust_details')} help={t('items_adjustReasonHelp')}>
        <Input
          value={values.reason}
          placeholder={t('items_adjustReasonPlaceholder')}
          onChangeText={(text) => set('reason', text)}
        />
      </FieldWithHelp>
      {failed && (
        <View ref={failure}>
          <ErrorBanner error={{ message: failed, detail: null }} />
        </View>
      )}
    </>
  );
}

function OpenAdjustSheet({ adjust }: AdjustStockSheetProps) {
  const t = useT();
  const { preview, busy, batches, serialNos } = adjust;
  const reduces = preview !== null && !adjust.increase;
  async function apply() {
    if (await adjust.submit()) showResult(t, { ok: true, message: 'stockAdjusted' });
  }
  const typed = batches.length + serialNos.length > 0;
  const { close, question } = useDropQuestion({ typed, save: () => void apply(), close: adjust.close });
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('cancel')} onPress={close} />
      <Button
        variant={reduces ? 'danger' : 'success'}
        icon={reduces ? 'trending-down' : 'trending-up'}
        label={preview ? t('items_applyDelta', { delta: preview }) : t('apply')}
        busy={busy}
        onPress={apply}
      />
    </SideBySide>
  );
  return (
    <>
      <Sheet open title={t('stockAdjustTitle')} busy={busy} refusals={adjust.refusals} footer={footer} onClose={close}>
        <Fields adjust={adjust} />
      </Sheet>
      <BatchSheet dialog={adjust.batchDialog} />
      <SerialSheet dialog={adjust.serialDialog} />
      <UnsavedSheet {...question} name={adjust.item?.name ?? ''} />
    </>
  );
}

export function AdjustStockSheet({ adjust }: AdjustStockSheetProps) {
  return adjust.open ? <OpenAdjustSheet adjust={adjust} /> : null;
}
