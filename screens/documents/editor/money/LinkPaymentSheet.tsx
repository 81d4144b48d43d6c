import { memo, type RefObject, useRef } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useUnchanged } from '@/features/documents/editor/view/useUnchanged';
import type { LinkCandidateRow, LinkPaymentModel } from '@/features/documents/links/useLinkPayment';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { Touchable } from '@/ui/controls/Touchable';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { SearchField } from '@/ui/fields/SearchField';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountRow } from '@/ui/text/AmountRow';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface LinkPaymentSheetProps {
  readonly lp: LinkPaymentModel;
  /** Label for the amount that was paid or received with the bill itself. */
  readonly duringLabel: string;
}

const linkStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  sums: { gap: space[1], padding: space[3], borderRadius: radius.md, backgroundColor: colors.surfaceMuted },
  bills: { gap: space[2] },
  bill: { gap: space[2], padding: space[3], borderWidth, borderColor: colors.border, borderRadius: radius.md },
  ticked: { borderColor: colors.primary },
  head: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: target.min },
  texts: { flex: 1 },
  amounts: { alignItems: 'flex-end' },
  footer: { flex: 1, gap: space[3] },
  error: { color: colors.danger },
}));

/** Memoized, because a party may have hundreds of open bills: typing renders only the bill that is edited. */
const Bill = memo(function Bill({
  row,
  lp,
}: {
  readonly row: LinkCandidateRow;
  readonly lp: RefObject<LinkPaymentModel>;
}) {
  const styles = useStyles(linkStyles);
  const t = useT();
  const name = [t(row.typeLabel), row.ref].filter(Boolean).join(' · ');
  return (
    <View style={[styles.bill, row.checked && styles.ticked]}>
      <Touchable
        accessibilityRole="checkbox"
        accessibilityLabel={name}
        accessibilityState={{ checked: row.checked }}
        onPress={() => lp.current.toggle(row.invoiceId)}
        style={styles.head}
      >
        <TickBox ticked={row.checked} />
        <View style={styles.texts}>
          <Text variant="label">{name}</Text>
          <Text variant="caption">{dmyDate(row.date)}</Text>
        </View>
        <View style={styles.amounts}>
          <AmountText value={row.amount.value} />
          <Text variant="caption">{`${t('link_colAvailable')} ${row.available.text}`}</Text>
        </View>
      </Touchable>
      {row.checked && (
        <FieldWithHelp label={t('link_colLinked')} error={row.error ? t(row.error) : undefined}>
          <MoneyInput
            value={row.linkedText}
            invalid={row.error !== null}
            onChangeText={(text) => lp.current.setAmount(row.invoiceId, text)}
          />
        </FieldWithHelp>
      )}
    </View>
  );
});

function Bills({ lp }: Pick<LinkPaymentSheetProps, 'lp'>) {
  const styles = useStyles(linkStyles);
  const t = useT();
  const rows = useUnchanged(lp.rows);
  const latest = useRef(lp);
  latest.current = lp;
  if (lp.readError) return <ReadFailed error={lp.readError} retry={lp.retry} />;
  if (lp.isLoading) return <Loading />;
  if (rows.length === 0) return <Text variant="muted">{t(lp.empty ? 'link_none' : 'sales_noMatches')}</Text>;
  return (
    <View style={styles.bills}>
      {rows.map((row) => (
        <Bill key={row.invoiceId} row={row} lp={latest} />
      ))}
    </View>
  );
}

/** Sets the document in the editor off against other documents of its party, e.g. a bill against a return. */
export function LinkPaymentSheet({ lp, duringLabel }: LinkPaymentSheetProps) {
  const styles = useStyles(linkStyles);
  const t = useT();
  if (!lp.open) return null;
  const footer = (
    <View style={styles.footer}>
      {lp.error ? (
        <Text accessibilityRole="alert" style={styles.error}>
          {t(lp.error)}
        </Text>
      ) : (
        <AmountRow label={t('link_remaining')} value={lp.remaining.value} size="lg" />
      )}
      <SideBySide>
        <Button variant="secondary" label={t('cancel')} onPress={lp.close} />
        <Button icon="check" label={t('link_done')} disabled={lp.error !== null} onPress={lp.done} />
      </SideBySide>
    </View>
  );
  return (
    <Sheet open title={t('link_title')} footer={footer} onClose={lp.close}>
      <Text variant="caption">{t('link_help')}</Text>
      <View style={styles.sums}>
        <Text variant="label">{lp.partyName}</Text>
        <AmountRow label={t('link_totalAmount')} value={lp.total.value} />
        <AmountRow label={t('link_amountToLink')} value={lp.amountToLink.value} />
        <AmountRow label={duringLabel} value={lp.onBill.value} />
      </View>
      {lp.types.length > 2 && (
        <ChipRow label={t('link_colType')}>
          {lp.types.map(({ id, label }) => (
            <Chip key={id} on={id === lp.type} label={t(label)} onPress={() => lp.setType(id)} />
          ))}
        </ChipRow>
      )}
      <SearchField placeholder={t('link_search')} value={lp.search} onChangeText={lp.setSearch} />
      <Wrap>
        {lp.showAuto && <Button variant="soft" icon="zap" label={t('link_auto')} onPress={lp.auto} />}
        <Button variant="ghost" label={t('link_reset')} onPress={lp.reset} />
      </Wrap>
      <Bills lp={lp} />
    </Sheet>
  );
}
