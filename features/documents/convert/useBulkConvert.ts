/*
 * Holds the state of a sheet in which the user picks a party, ticks its open documents and hands
 * their ids to `onAttach`. Control runs in that order: `show` opens the sheet and clears the
 * ticks, `pickParty` switches from the query for parties to the one for documents, and `attach`
 * closes the sheet. Rows, counts and the ids to attach are derived from the loaded data and
 * `picks` rather than stored.
 */
import { useMemo, useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { Conversion } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { usePartySettings } from '../../parties/partySettings';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { type DateRange, type PeriodId, periodBounds, periodOptions } from '../../shared/lists/periods';
import { useSettled } from '../../shared/lists/useSettled';
import { amountView } from '../../shared/values/amounts';
import { sourceState } from './sourceRow';

const PARTIES_MAX = 30;
const DOCUMENTS_MAX = 500;

const challanTexts = {
  title: 'src_bulkChallansTitle',
  searchPlaceholder: 'src_bulkSearchChallan',
  foundLabel: 'src_bulkFoundChallans',
  attachLabel: 'src_bulkAttachChallans',
} as const;

const orderTexts = {
  title: 'src_bulkOrdersTitle',
  searchPlaceholder: 'src_bulkSearchOrder',
  foundLabel: 'src_bulkFoundOrders',
  attachLabel: 'src_bulkAttachOrders',
} as const;

/**
 * Tells why a listed document cannot be ticked, or null when it can. The state is tested first, so
 * a document that fails both tests shows the partial hint.
 */
function hintOf(row: InvoiceListRow) {
  if (!Conversion.bulkAllowed(row.docType, sourceState(row))) return 'src_bulkPartialHint';
  return row.receivedOnBillMinor > 0n ? 'src_bulkAdvanceHint' : null;
}

function bulkRow(row: InvoiceListRow) {
  const { id, number, docDate, dueDate, firmId } = row;
  return {
    id,
    number,
    docDate,
    dueDate,
    firmId,
    total: amountView(row.grandTotalMinor),
    blocked: hintOf(row),
  } as const;
}

const unbilled = (row: InvoiceListRow) => row.status === 'finalized' && Conversion.convertible(sourceState(row));

/**
 * The ticked documents. All are of one firm: what was delivered or ordered under one GSTIN must not be billed under
 * another.
 */
interface Picks {
  /**
   * Matters only while `ids` is not empty: unticking the last document leaves its firm here, and
   * the rows then ignore it.
   */
  readonly firmId: string | null;
  readonly ids: readonly string[];
}

const noPicks: Picks = { firmId: null, ids: [] };

export type BulkConvert = ReturnType<typeof useBulkConvert>;

/**
 * Combines several open challans or orders of one party into one bill. Reads parties and documents only while its sheet
 * is open.
 */
export function useBulkConvert(docType: DocType, onAttach: (ids: string[]) => void) {
  const { companyId } = useCompanyData();
  const { fyStartMonth } = useSaleSettings();
  const { pickable: status } = usePartySettings();
  const [open, setOpen] = useState(false);
  const [party, setParty] = useState<{ readonly id: string; readonly name: string } | null>(null);
  const [partySearch, setPartySearch] = useState('');
  // Starts with "all" instead of "this month": on the first of a month, when the challans of the month before are
  // billed, "this month" would list none of them.
  const [period, setPeriod] = useState<PeriodId>('all');
  const [custom, setCustom] = useState<DateRange>();
  const [search, setSearch] = useState('');
  const [picks, setPicks] = useState(noPicks);
  const partyId = party?.id ?? null;
  const today = todayIso();
  const bounds = periodBounds(period, today, fyStartMonth, custom);

  const wanted = { companyId, search: useSettled(partySearch), limit: PARTIES_MAX };
  const parties = useRepoQuery(
    open && !party ? PartyRepository.partiesQuery({ ...wanted, status, sort: 'name', billable: docType }) : null,
    PartyRepository.mapParties,
  );
  const listed = { companyId, docType, partyId, ...bounds, search: useSettled(search), today, limit: DOCUMENTS_MAX };
  const documents = useRepoQuery(
    open && party ? InvoiceRepository.invoicesQuery(listed) : null,
    InvoiceRepository.mapRows,
  );
  // Compares the party once more, so that rows of another party are not offered, whatever the
  // query result holds at the moment.
  const found = useMemo(
    () => documents.data.filter((row) => row.partyId === partyId && unbilled(row)).map(bulkRow),
    [documents.data, partyId],
  );

  // The first tick narrows the list to its firm; while nothing is ticked, documents of all firms
  // are shown.
  const rows = picks.ids.length === 0 ? found : found.filter(({ firmId }) => firmId === picks.firmId);
  const pickable = rows.filter(({ blocked }) => !blocked);
  const isPicked = (id: string) => picks.ids.includes(id);
  // Built from the listed rows, so a ticked document that the search or period hides is neither
  // counted nor attached. Its id stays in `picks`, and it counts again once it is back in the
  // list.
  const picked = pickable.map(({ id }) => id).filter(isPicked);
  const allPicked = pickable.length > 0 && picked.length === pickable.length;

  return {
    ...(docType === 'challan' ? challanTexts : orderTexts),
    ...allReads(parties, documents),
    open,
    show() {
      setPicks(noPicks);
      setOpen(true);
    },
    close: () => setOpen(false),
    parties: parties.data,
    partiesFetching: parties.isFetching || wanted.search !== partySearch,
    partySearch,
    setPartySearch,
    partyId,
    partyName: party?.name ?? '',
    // The name is copied now, because the query for parties becomes null once a party is set. The
    // ticks belong to the party before, so they are dropped.
    pickParty(id: string | null) {
      setParty(id === null ? null : { id, name: parties.data.find((each) => each.id === id)?.name ?? '' });
      setPicks(noPicks);
    },
    period,
    periodOptions,
    setPeriod,
    setCustomRange(from: string, to: string) {
      setCustom({ from, to });
      setPeriod('custom');
    },
    bounds,
    search,
    setSearch,
    rows,
    isPicked,
    count: picked.length,
    allPicked,
    // Looks only among the rows that can be ticked, so a call for a blocked document or one of
    // another firm does nothing.
    toggle(id: string) {
      const row = pickable.find((each) => each.id === id);
      if (!row) return;
      setPicks(({ ids }) => ({
        firmId: row.firmId,
        ids: ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id],
      }));
    },
    // With nothing ticked, rows of several firms can be listed, and the firm of the first pickable
    // one wins: `a` and `b` of one firm, followed by `south` of another, give `a` and `b`. Ticks
    // hidden by the search or period are kept when more are added, but cleared with the rest when
    // all listed rows are already ticked.
    toggleAll() {
      const [first] = pickable;
      if (!first) return;
      const ids = pickable.filter(({ firmId }) => firmId === first.firmId).map(({ id }) => id);
      setPicks(allPicked ? noPicks : { firmId: first.firmId, ids: [...new Set([...picks.ids, ...ids])] });
    },
    canAttach: picked.length > 0,
    attach() {
      if (picked.length === 0) return;
      setOpen(false);
      onAttach(picked);
    },
  };
}
