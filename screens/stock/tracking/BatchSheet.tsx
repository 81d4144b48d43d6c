import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { trackKindTitle } from '@/features/stock/tracking/trackingSettings';
import type { BatchDialog } from '@/features/stock/tracking/useBatchDialog';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { SearchField } from '@/ui/fields/SearchField';
import { ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { BatchRowCard } from './BatchRowCard';
import { TrackedItemName } from './TrackedItemName';

const sheetStyles = themed(() => ({
  total: { flexDirection: 'row', justifyContent: 'space-between' },
  digits: { fontVariant: ['tabular-nums'] },
}));

function Rows({ dialog }: { readonly dialog: BatchDialog }) {
  const t = useT();
  const { ready, rows, expired, unit, stockUnit, columns, currentQty, setField, setQty, removeRow } = dialog;
  if (!ready)
    return dialog.error ? <ReadFailed error={dialog.error} retry={dialog.retry} /> : <Text variant="muted">…</Text>;
  if (rows.length === 0)
    return <Text variant="muted">{t(dialog.search.trim() ? 'items_noMatches' : 'bs_noBatches')}</Text>;
  const shared = { unit, stockUnit, columns, currentQty, setField, setQty, removeRow };
  return rows.map((row) => (
    <BatchRowCard
      key={row.key}
      row={row}
      expired={expired.has(row.existingId)}
      short={dialog.isShort(row)}
      error={dialog.rowError(row.key)}
      {...shared}
    />
  ));
}

function OpenBatchSheet({ dialog }: { readonly dialog: BatchDialog }) {
  const styles = useStyles(sheetStyles);
  const t = useT();
  const [refusals, setRefusals] = useState(0);
  const { outOfStock, ready, total, typed } = dialog;
  const save = () => void (dialog.save() || setRefusals(refusals + 1));
  const { close, question } = useDropQuestion({ typed, save, close: dialog.cancel });
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('cancel')} onPress={close} />
      <Button variant="success" icon="check" label={`${t('bs_save')} · ${total}`} disabled={!ready} onPress={save} />
    </SideBySide>
  );
  const title = t('bs_dialogBatchesTitle', { type: t(trackKindTitle(dialog.kind)) });
  return (
    <>
      <Sheet open title={title} onClose={close} footer={footer} refusals={refusals}>
        <TrackedItemName name={dialog.itemName} />
        <SearchField placeholder={t('bs_search')} value={dialog.search} onChangeText={dialog.setSearch} />
        {outOfStock.show && (
          <Wrap>
            <Chip
              on={outOfStock.on}
              icon={outOfStock.on ? 'check' : undefined}
              label={t('bs_showOutOfStock')}
              onPress={() => outOfStock.set(!outOfStock.on)}
            />
          </Wrap>
        )}
        <Rows dialog={dialog} />
        <Button variant="soft" icon="plus" label={t('bs_addBatch')} disabled={!ready} onPress={dialog.addBatch} />
        <View style={styles.total}>
          <Text variant="heading">{t('bs_total')}</Text>
          <Text variant="heading" style={styles.digits}>
            {`${total} ${dialog.unit}`.trim()}
          </Text>
        </View>
      </Sheet>
      <UnsavedSheet {...question} name={[dialog.itemName, t('bs_tabBatches')].filter(Boolean).join(' · ')} />
    </>
  );
}

export function BatchSheet({ dialog }: { readonly dialog: BatchDialog }) {
  return dialog.open ? <OpenBatchSheet dialog={dialog} /> : null;
}
