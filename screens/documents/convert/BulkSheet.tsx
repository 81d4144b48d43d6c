import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type BulkConvert, useBulkConvert } from '@/features/documents/convert/useBulkConvert';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { Touchable } from '@/ui/controls/Touchable';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { SearchField } from '@/ui/fields/SearchField';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { PickRows, useFirstRow } from '../../shared/fields/PickRows';
import { PeriodChip } from '../../shared/lists/PeriodChip';
import { RowCard } from '../../shared/lists/RowCard';

interface BulkProps {
  readonly bulk: BulkConvert;
}

const bulkStyles = themed(({ colors, fontWeight, space }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    backgroundColor: colors.surface,
  },
  texts: { flex: 1 },
  number: { fontWeight: fontWeight.medium },
  dimmed: { opacity: 0.5 },
  hint: { color: colors.warning },
}));

const BulkTexts = memo(function BulkTexts({ row }: { readonly row: BulkConvert['rows'][number] }) {
  const styles = useStyles(bulkStyles);
  const t = useT();
  const { number, docDate, dueDate, blocked, total } = row;
  const dimmed = blocked && styles.dimmed;
  return (
    <>
      <View style={styles.texts}>
        <Text style={[styles.number, dimmed]}>{number}</Text>
        <Text variant="caption">
          {dmyDate(docDate)}
          {dueDate && ` · ${t('sales_dueDate')} ${dmyDate(dueDate)}`}
        </Text>
        {blocked && (
          <Text variant="caption" style={styles.hint}>
            {t(blocked)}
          </Text>
        )}
      </View>
      <AmountText value={total.value} style={dimmed} />
    </>
  );
});

function Documents({ bulk }: BulkProps) {
  const styles = useStyles(bulkStyles);
  const t = useT();
  const { rows } = bulk;
  if (bulk.error) return <ReadFailed error={bulk.error} retry={bulk.retry} />;
  if (bulk.isLoading) return <Loading />;
  return (
    <>
      <Wrap>
        {rows.length > 0 && <Chip on={bulk.allPicked} label={t('src_bulkSelectAll')} onPress={bulk.toggleAll} />}
        <Text variant="caption">{t(bulk.foundLabel, { count: rows.length })}</Text>
      </Wrap>
      {rows.length > 0 && (
        <RowCard>
          {rows.map((row) => (
            <Touchable
              key={row.id}
              framed
              accessibilityRole="checkbox"
              accessibilityState={{ checked: bulk.isPicked(row.id), disabled: row.blocked !== null }}
              disabled={row.blocked !== null}
              style={styles.row}
              onPress={() => bulk.toggle(row.id)}
            >
              <View style={row.blocked && styles.dimmed}>
                <TickBox ticked={bulk.isPicked(row.id)} />
              </View>
              <BulkTexts row={row} />
            </Touchable>
          ))}
        </RowCard>
      )}
    </>
  );
}

/** Chooses a customer, then the challans or orders to combine into one bill. */
export function BulkSheet({ bulk }: BulkProps) {
  const t = useT();
  const { first, toFirst } = useFirstRow(bulk.partiesFetching);
  const top = bulk.partyId ? (
    <>
      <Wrap>
        <Chip on opens icon="user" label={bulk.partyName} onPress={() => bulk.pickParty(null)} />
        <PeriodChip period={bulk.period} onChange={bulk.setPeriod} />
      </Wrap>
      <SearchField value={bulk.search} onChangeText={bulk.setSearch} placeholder={t(bulk.searchPlaceholder)} />
    </>
  ) : (
    <FieldWithHelp label={t('src_bulkCustomer')} required>
      <SearchField
        autoFocus
        value={bulk.partySearch}
        onChangeText={bulk.setPartySearch}
        onSubmitEditing={toFirst}
        placeholder={t('sales_partyPlaceholder')}
      />
    </FieldWithHelp>
  );
  const footer = (
    <SideBySide>
      <Button label={t(bulk.attachLabel, { count: bulk.count })} disabled={!bulk.canAttach} onPress={bulk.attach} />
    </SideBySide>
  );
  return (
    <Sheet open={bulk.open} title={t(bulk.title)} top={top} footer={footer} onClose={bulk.close}>
      {bulk.partyId ? (
        <Documents bulk={bulk} />
      ) : (
        <PickRows
          rows={bulk.parties.map(({ id, name, phone }) => ({
            id,
            title: name,
            caption: phone,
            onPress: () => bulk.pickParty(id),
          }))}
          fetching={bulk.partiesFetching}
          failed={bulk}
          none={t('parties_noMatches')}
          first={first}
        />
      )}
    </Sheet>
  );
}

export function BulkConvertButton({
  list,
}: {
  readonly list: Pick<SalesList, 'bulkConvert' | 'docType' | 'convertMany'>;
}) {
  const t = useT();
  const bulk = useBulkConvert(list.docType, list.convertMany);
  if (!list.bulkConvert) return null;
  return (
    <>
      <Button variant="secondary" icon="layers" label={t('src_bulkConvert')} onPress={bulk.show} />
      <BulkSheet bulk={bulk} />
    </>
  );
}
