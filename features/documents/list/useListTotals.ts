import { useState } from 'react';
import { queryKey } from '@/core/company/liveQueries';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import type { InvoiceListFilter } from '@/data/documents/invoiceFilter';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { Conversion } from '@/domain/documents/conversion';
import { pointsText } from '@/domain/parties/loyalty';
import type { PeriodId } from '../../shared/lists/periods';
import { amountView } from '../../shared/values/amounts';
import { isQuotation } from '../convert/sourceRow';
import { changeView, previousPeriod } from './comparison';
import { isTableDocType } from './salesColumns';

interface TotalsOptions {
  readonly input: InvoiceListFilter;
  readonly period: PeriodId;
  readonly loyaltyOn: boolean;
  /** Whether the list has loaded its rows, and the user may see prices. The totals are read only then. */
  readonly rowsThere: boolean;
}

/**
 * Builds only the queries that some card needs: orders and challans have no totals, and only sales are compared with
 * the period before.
 */
function totalsQueries(input: InvoiceListFilter, period: PeriodId) {
  const { docType, from = null, to = null } = input;
  const current = Conversion.isSource(docType) && !isQuotation(docType) ? null : InvoiceRepository.totalsQuery(input);
  const comparison = docType === 'sale' ? previousPeriod(period, { from, to }) : null;
  const previous = comparison && InvoiceRepository.totalsQuery({ ...input, from: comparison.from, to: comparison.to });
  return { key: `${period}|${current && queryKey(current)}`, current, comparison, previous };
}

/** The cards with totals above a list of documents. */
export function useListTotals({ input, period, loyaltyOn, rowsThere }: TotalsOptions) {
  const t = useT();
  const { docType } = input;
  // Totals wait until the rows are loaded: they take many times as long, and in a browser queries run one after the
  // other.
  const queries = totalsQueries(input, period);
  const [startedQueries, setStartedQueries] = useState<typeof queries | null>(null);
  if (rowsThere && startedQueries?.key !== queries.key) setStartedQueries(queries);
  const current = useRepoQuery(startedQueries?.current ?? null, InvoiceRepository.mapTotals);
  const previous = useRepoQuery(startedQueries?.previous ?? null, InvoiceRepository.mapTotals);

  const raw = current.data;
  const read = allReads(current, previous);
  const comparison = current.isFetching || previous.isFetching || read.error ? null : startedQueries?.comparison;
  const change = comparison && {
    label: t(comparison.label, comparison.values ?? {}),
    total: changeView(raw.totalMinor, previous.data.totalMinor),
    points: changeView(raw.loyaltyEarnedC, previous.data.loyaltyEarnedC),
  };
  const total = amountView(raw.totalMinor);
  return {
    totalsRead: { ...read, isLoading: startedQueries === null || current.isLoading },
    /** Whether the cards compare the period with the one before. True while that comparison is still loading, too. */
    compares: queries.comparison !== null,
    totals: { paid: amountView(raw.receivedMinor), unpaid: amountView(raw.unpaidMinor), total, count: raw.count, raw },
    cards: isTableDocType(docType)
      ? {
          change: change ?? null,
          overdue: amountView(raw.overdueMinor),
          unpaidNotDue: amountView(raw.unpaidMinor - raw.overdueMinor),
        }
      : null,
    loyalty:
      docType === 'sale' && loyaltyOn
        ? { points: pointsText(raw.loyaltyEarnedC), discount: amountView(raw.loyaltyValueMinor) }
        : null,
    quotationCard: isQuotation(docType)
      ? { total, converted: amountView(raw.convertedMinor), open: amountView(raw.totalMinor - raw.convertedMinor) }
      : null,
  };
}
