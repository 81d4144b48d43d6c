/*
 * Shows the amounts that belong to a list of documents: a quotation card for source documents,
 * otherwise a row of total cards with the change since the previous period and a loyalty note.
 * ListTotals chooses between these and handles a failed read, so the parts below it can assume
 * that there was no error. Figures pass through figureOf, which holds them back while the totals
 * are loading. ListChange is exported because the search area shows it instead in a short window.
 */
import { useWindowDimensions, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { breakpoints } from '@/core/theme/tokens';
import { formatIndian } from '@/domain/money/indianFormat';
import type { ChangeView } from '@/features/documents/list/comparison';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { isReturn } from '@/features/shared/documents/docFamily';
import { openReturn } from '@/features/shared/documents/saleStatus';
import type { AmountView } from '@/features/shared/values/amounts';
import { Card } from '@/ui/page/Card';
import { ReadFailed } from '@/ui/page/PageStates';
import { AmountText } from '@/ui/text/AmountText';
import { figureRoom } from '@/ui/text/figureRoom';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { useShortWindow } from '@/ui/theme/useShortWindow';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useLargeText } from '@/ui/theme/useTextScale';
import { Total, type TotalProps } from '../../shared/lists/Total';

interface ListProps {
  readonly list: SalesList;
}

const totalsStyles = themed(({ space }) => ({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  half: { flexGrow: 1, flexBasis: '45%' },
  quotation: { padding: space[3] },
  change: { flexDirection: 'row', alignItems: 'center', gap: space[1] + 2, minHeight: 21 },
}));

/** A total is shown as a dash until it is known, because a zero would look like a real amount. */
const figureOf = ({ totalsRead }: SalesList, amount: AmountView) => (totalsRead.isLoading ? null : amount.value);

/**
 * Renders nothing when the list has no quotation card. While the totals load, the amount is passed
 * as null and the second line holds a space, so that the card keeps its height.
 */
export function QuotationCard({ list }: ListProps) {
  const styles = useStyles(totalsStyles);
  const t = useT();
  if (!list.quotationCard) return null;
  const { total, converted, open } = list.quotationCard;
  const parts = `${t('src_cardConverted')}: ${converted.text} · ${t('src_cardOpen')}: ${open.text}`;
  return (
    <Card style={styles.quotation}>
      <Text variant="caption">{t('src_cardTotal')}</Text>
      <AmountText value={figureOf(list, total)} size="lg" />
      <Text variant="caption">{list.totalsRead.isLoading ? ' ' : parts}</Text>
    </Card>
  );
}

/**
 * Returns a fragment without a container, so the caller has to lay the icon and texts out in a
 * row. Only the icon and the change take the tone's colour; the period compared with stays a plain
 * caption.
 */
export function ChangeLine({ view, vs }: { readonly view: ChangeView; readonly vs: string }) {
  const { fg } = toneColors(useTheme(), view.tone);
  return (
    <>
      <Icon name={view.icon} size={16} color={fg} />
      <Text variant="label" style={{ color: fg }}>
        {view.text}
      </Text>
      <Text variant="caption">{vs}</Text>
    </>
  );
}

/** Relative width of a total on a phone. With equal widths, a long amount would be too small to read. */
const widthOf = (figure: string | null) => Math.max(figure?.length ?? 0, 8);

/**
 * Chooses three or four totals and divides the width between them. Each card keeps a minimum width
 * measured from its formatted amount, and the container wraps, so a long amount moves a card to
 * the next line rather than being squeezed.
 */
function Cards({ list }: ListProps) {
  const styles = useStyles(totalsStyles);
  const t = useT();
  const { totals, cards } = list;
  const card = (label: string, amount: AmountView, icon: TotalProps['icon'], tone: TotalProps['tone']) => ({
    label,
    value: figureOf(list, amount),
    icon,
    tone,
  });
  // Purchases split the unpaid amount into not yet due and overdue, which needs the cards data.
  // Until that is there, a purchase list gets the three general totals. The icon serves as the
  // React key below, so the icons within one set must differ.
  const shown =
    cards && list.docType === 'purchase'
      ? [
          card(t('stb_paid'), totals.paid, 'check', 'success'),
          card(t('stb_unpaid'), cards.unpaidNotDue, 'clock', 'info'),
          card(t('stb_overdue'), cards.overdue, 'alert', 'danger'),
          card(t('stb_total'), totals.total, 'receipt', 'warning'),
        ]
      : [
          card(t('sales_statusPaid'), totals.paid, 'check', 'success'),
          isReturn(list.docType)
            ? card(t(openReturn.label), totals.unpaid, openReturn.icon, openReturn.tone)
            : card(t('sales_statusUnpaid'), totals.unpaid, 'clock', 'warning'),
          card(t('sales_total'), totals.total, 'receipt', 'primary'),
        ];
  const { space } = useTheme();
  const short = useShortWindow();
  // On a narrow window the flex value follows the text length, with 8 as the least. For example,
  // 1234567.00 has 10 characters and 500.00 counts as 8, so their cards share the width 10 to 8. A
  // figure still loading also counts as 8. On wider windows all cards are equal.
  const narrow = useWindowDimensions().width < breakpoints.medium;
  // Large text, or four cards on a narrow window, gives a basis of 45%, so that two cards and
  // their gap fit on a line. The tight form is then not used.
  const halves = useLargeText() || (narrow && shown.length > 3);
  return (
    <View style={styles.cards}>
      {shown.map((total) => (
        <View
          key={total.icon}
          style={[
            halves ? styles.half : { flex: narrow ? widthOf(total.value) : 1 },
            { minWidth: figureRoom(formatIndian(total.value ?? '0'), 2 * space[3]) },
          ]}
        >
          <Total {...total} tight={(narrow || short) && !halves} />
        </View>
      ))}
    </View>
  );
}

/** The change since the previous period, e.g. "+8% vs last month". */
export function ListChange({ list }: ListProps) {
  const styles = useStyles(totalsStyles);
  const change = list.cards?.change;
  // Lists without prices, source documents and lists that make no comparison get no line at all,
  // so no height is reserved for them.
  if (!list.showsPrices || list.isSource || !list.compares) return null;
  // The line keeps its height while the comparison is loading: otherwise the search box would move while the user taps
  // it.
  return <View style={styles.change}>{change && <ChangeLine view={change.total} vs={change.label} />}</View>;
}

/**
 * The order of the checks decides what is shown. Hidden prices stop everything first, even the
 * error. A failed read of the totals is reported only if the list itself has not failed too, so
 * that the user does not see two errors at once.
 */
export function ListTotals({ list }: ListProps) {
  const t = useT();
  const short = useShortWindow();
  const { totalsRead, loyalty } = list;
  if (!list.showsPrices) return null;
  if (totalsRead.error) return list.error ? null : <ReadFailed error={totalsRead.error} retry={totalsRead.retry} />;
  if (list.isSource) return <QuotationCard list={list} />;
  return (
    <>
      <Cards list={list} />
      {!short && <ListChange list={list} />}
      {loyalty && (
        <Note icon="gift">
          {totalsRead.isLoading
            ? ' '
            : `${t('sales_loyaltyRewarded')} ${loyalty.points} · ${t('sales_loyaltyDiscount')} ${loyalty.discount.text}`}
        </Note>
      )}
    </>
  );
}
