/*
 * Shows the payments of one kind as a list with totals, search and filters above it.
 * `usePaymentsList` holds the filters, the totals and the rows, and its result is passed to the
 * header, the empty state and the list, so they all show the same state. A filter changed in the
 * header goes back through that object, and the list asks it for rows by position and reports
 * which ones are visible. Pressing a row opens the page of that payment.
 */
import { type ReactNode, useCallback } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type ListedPayment, type PaymentsList, usePaymentsList } from '@/features/payments/list/usePaymentsList';
import { paymentLabels } from '@/features/payments/paymentLabels';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { paymentPaths } from '@/features/shared/payments/paymentPaths';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { SearchField } from '@/ui/fields/SearchField';
import { List, type RowPlace } from '@/ui/lists/List';
import { Page } from '@/ui/page/Page';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FirmFilterChip } from '../../shared/firms/FirmFilterChip';
import { DATED_ROW_HEIGHT } from '../../shared/lists/DatedRow';
import { ListHead } from '../../shared/lists/ListHead';
import { NoDatedRows } from '../../shared/lists/NoDatedRows';
import { PeriodChip } from '../../shared/lists/PeriodChip';
import { Total } from '../../shared/lists/Total';
import { PaymentRow } from './PaymentRow';

export interface PaymentsScreenProps {
  readonly top: ReactNode;
  /**
   * Received payments (`in`) if left out.
   */
  readonly kind?: PaymentsList['kind'];
}

interface ListProps {
  readonly list: PaymentsList;
}

/**
 * Each total asks for a width of 150 and grows from there. Where two of them and the gap fit, they
 * share a row; on a narrower screen the second wraps below and both fill the width.
 */
const listStyles = themed(({ space }) => ({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  half: { flexGrow: 1, flexBasis: 150 },
}));

/**
 * Kept outside the component, so the list gets the same function at each render.
 */
const idOf = (row: ListedPayment) => row.id;

function Header({ list }: ListProps) {
  const styles = useStyles(listStyles);
  const t = useT();
  // `totals.received` is the sum for either kind of payment. Only its label changes with the kind.
  const { filter, totals, setMode } = list;
  // The totals show a dash until they are known, because a zero would look like a real amount.
  const known = !list.isLoading && !list.error;
  // While the count is unknown the caption is a single space instead of nothing, so its line keeps
  // its height and the rows below do not jump. For the modes, null stands for "all", which is why
  // that chip is separate from the options.
  return (
    <ListHead>
      <View style={styles.cards}>
        <View style={styles.half}>
          <Total
            label={t(paymentLabels(list.kind).listTotal)}
            value={known ? totals.received.value : null}
            icon="wallet"
            tone="success"
          />
        </View>
        <View style={styles.half}>
          <Total label={t('pay_unusedAdvance')} value={known ? totals.unused.value : null} icon="link" tone="info" />
        </View>
      </View>
      <SearchField value={filter.search} onChangeText={list.setSearch} placeholder={t('pay_search')} />
      <ChipRow label={t('items_filters')}>
        <PeriodChip period={filter.period} onChange={list.setPeriod} />
        <FirmFilterChip {...list.firmFilter} value={filter.firmId} onChange={list.setFirm} />
        <Chip on={filter.mode === null} label={t('pay_allModes')} onPress={() => setMode(null)} />
        {list.modeOptions.map(({ id, label, icon }) => (
          <Chip key={id} on={id === filter.mode} icon={icon} label={t(label)} onPress={() => setMode(id)} />
        ))}
      </ChipRow>
      <Text variant="caption">{known ? t('pay_showing', { count: list.total }) : ' '}</Text>
    </ListHead>
  );
}

function Empty({ list }: ListProps) {
  const { emptyTitle: title, newPayment: create } = paymentLabels(list.kind);
  // Not the `emptyBody` of the labels, which mentions a function key that does nothing here.
  const body = list.kind === 'in' ? 'pay_emptyBodyPhone' : 'pay_emptyBodyOutPhone';
  // Gets texts for two cases: filters that match nothing, and a list with no payments yet, which
  // also offers to create the first one.
  return <NoDatedRows list={list} noMatches="pay_noMatches" firstUse={{ icon: 'wallet', title, body, create }} />;
}

/** The list of payments received (`in`) or made (`out`). */
export function PaymentsScreen({ top, kind = 'in' }: PaymentsScreenProps) {
  const t = useT();
  const navigate = useNavigate();
  // The only source of state on this screen. The parts below get it as `list` and keep no copy.
  const list = usePaymentsList({ kind, navigate });
  // Stays the same function until the kind or `navigate` changes. `renderRow` depends on it, so an
  // inline function here would give every row a new `onPress` at each render.
  const open = useCallback((id: string) => navigate(paymentPaths(kind).view(id)), [navigate, kind]);
  const renderRow = useCallback(
    (row: ListedPayment, { first, last }: RowPlace) => (
      <PaymentRow row={row} first={first} last={last} onPress={open} />
    ),
    [open],
  );
  // The floating button is left out on first use, because the empty state then has the label for
  // creating a payment. After a failed read the list gets a total of 0, whatever `list.total`
  // still holds, so it counts as empty and draws no old rows.
  return (
    <Page
      header={top}
      fab={list.canCreate && !list.isFirstUse && { label: t(paymentLabels(kind).newPayment), onPress: list.openNew }}
    >
      <List
        listKey={list.listKey}
        total={list.error ? 0 : list.total}
        rowAt={list.rowAt}
        keyOf={idOf}
        renderRow={renderRow}
        onVisible={list.setVisibleRange}
        // On first use there is nothing to sum up or to search.
        header={list.isFirstUse ? null : <Header list={list} />}
        empty={<Empty list={list} />}
        rowHeight={DATED_ROW_HEIGHT}
        bottom={FAB_ROOM}
      />
    </Page>
  );
}
