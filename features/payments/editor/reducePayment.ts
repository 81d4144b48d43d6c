import type { OpenBillRow } from '@/data/payments/allocations';
import type { PaymentKind } from '@/data/payments/payment';
import { Allocation } from '@/domain/documents/allocation';
import { larger } from '@/domain/money/larger';
import { smaller } from '@/domain/money/smaller';
import { blankPaidRow, type PaidRow } from '../../documents/editor/state/paidRow';
import type { ReceiptMode } from '../../shared/payments/paymentModes';
import { minorText } from '../../shared/values/amounts';
import { countedMinor, linkedTotalMinor, receivedMinor, rowCap, settlesMinor } from './paymentAmounts';
import { bankOfMode, fixedLinks, type PaymentEditorState } from './paymentState';

type Bills = readonly OpenBillRow[];
type State = PaymentEditorState;

export type PaymentEditorAction = Readonly<
  | { type: 'set'; field: 'branchId' | 'payDate' | 'reference' | 'chequeDate' | 'notes'; value: string }
  | { type: 'setFirm'; firmId: string }
  | { type: 'setParty'; party: { readonly id: string; readonly name: string } | null }
  | { type: 'setKind'; kind: PaymentKind }
  | { type: 'setAmount' | 'setDiscount'; value: string; bills: Bills }
  | { type: 'setMode'; mode: ReceiptMode; bankAccountId?: string | null }
  | { type: 'setBankAccount'; id: string | null }
  | { type: 'addRow'; bankAccountId: string | null }
  | { type: 'setRow'; key: string; patch: Partial<PaidRow>; bills: Bills }
  | { type: 'removeRow'; key: string; bills: Bills }
  | { type: 'setLink'; invoiceId: string; value: string }
  | { type: 'toggleBill'; invoiceId: string; bills: Bills }
  | { type: 'settleOne'; invoiceId: string; bills: Bills; owedMinor?: bigint }
  | { type: 'autoFill'; bills: Bills }
  | { type: 'clearLinks' }
  | { type: 'restore'; state: State }
>;

/**
 * Removes the links after the party, firm or kind was changed. The bills that the payment can settle now are linked
 * automatically once they are loaded.
 */
const withOtherBills = (state: State): State => ({ ...state, links: new Map(), auto: true, forBillId: null });

/** Suggests the amount that settles `askedMinor` on bills, together with the discount and the other rows. */
function withSuggestedAmount(state: State, askedMinor: bigint): State {
  const otherMoney = settlesMinor({ ...state, amount: '' });
  return { ...state, asked: minorText(askedMinor), amount: minorText(larger(askedMinor - otherMoney, 0n)) };
}

/** Updates an amount that the form has suggested. A typed amount stays. */
const withUpdatedAmount = (state: State): State =>
  state.asked ? withSuggestedAmount(state, countedMinor(state.asked)) : state;

function relinked(state: State, bills: Bills): State {
  const billsToLink = state.auto ? bills : bills.filter(({ invoiceId }) => invoiceId === state.forBillId);
  // Keeps links made by hand. Also keeps the link to the bill `forBillId` if this bill is no longer open, so that the
  // save reports the problem.
  if (!state.auto && billsToLink.length === 0) return state;
  const balances = billsToLink.map((bill) => {
    const { invoiceId, docDate, number } = bill;
    return { invoiceId, docDate, number, balanceMinor: rowCap(bill) };
  });
  const { rows } = Allocation.auto(settlesMinor(state), balances);
  return { ...state, links: new Map(rows.map(({ invoiceId, amountMinor }) => [invoiceId, minorText(amountMinor)])) };
}

/** Whether the amount is calculated from the links, as it is until the user types an amount. */
const isAmountFromLinks = (state: State): boolean =>
  state.asked ? countedMinor(state.asked) === linkedTotalMinor(state.links) : receivedMinor(state) === null;

function linkedByHand(state: State, links: State['links']): State {
  const next = { ...state, links, ...fixedLinks };
  return isAmountFromLinks(state) ? withSuggestedAmount(next, linkedTotalMinor(links)) : next;
}

function linkLimit(bills: Bills, invoiceId: string): bigint {
  const bill = bills.find((one) => one.invoiceId === invoiceId);
  return bill ? rowCap(bill) : 0n;
}

function toggled(state: State, invoiceId: string, cap: bigint): State {
  const links = new Map(state.links);
  if (links.delete(invoiceId)) return linkedByHand(state, links);
  const fill = isAmountFromLinks(state) ? cap : smaller(settlesMinor(state) - linkedTotalMinor(links), cap);
  return fill > 0n ? linkedByHand(state, links.set(invoiceId, minorText(fill))) : state;
}

function patched(row: PaidRow, patch: Partial<PaidRow>): PaidRow {
  const next = { ...row, ...patch };
  return { ...next, bankAccountId: bankOfMode(next.mode, next.bankAccountId) };
}

export function reducePayment(state: State, action: PaymentEditorAction): State {
  switch (action.type) {
    case 'set':
      return { ...state, [action.field]: action.value };
    case 'setFirm':
      return action.firmId === state.firmId ? state : withOtherBills({ ...state, firmId: action.firmId });
    case 'setParty': {
      const { id = null, name = '' } = action.party ?? {};
      return id === state.partyId ? state : withOtherBills({ ...state, partyId: id, partyName: name });
    }
    case 'setKind':
      return state.paymentId || action.kind === state.kind ? state : withOtherBills({ ...state, kind: action.kind });
    case 'setAmount':
      return relinked({ ...state, amount: action.value, asked: '' }, action.bills);
    case 'setDiscount':
      return relinked(withUpdatedAmount({ ...state, discount: action.value }), action.bills);
    case 'setMode': {
      const { mode } = action;
      return { ...state, mode, bankAccountId: bankOfMode(mode, action.bankAccountId ?? state.bankAccountId) };
    }
    case 'setBankAccount':
      return { ...state, bankAccountId: bankOfMode(state.mode, action.id) };
    case 'addRow': {
      const hasCash = [state, ...state.moreRows].some(({ mode }) => mode === 'cash');
      const row = blankPaidRow(hasCash ? { mode: 'bank', bankAccountId: action.bankAccountId } : {});
      return { ...state, moreRows: [...state.moreRows, row] };
    }
    case 'setRow': {
      const { key, patch, bills } = action;
      const next = { ...state, moreRows: state.moreRows.map((row) => (row.key === key ? patched(row, patch) : row)) };
      return patch.amount === undefined ? next : relinked(withUpdatedAmount(next), bills);
    }
    case 'removeRow':
      return relinked(
        withUpdatedAmount({ ...state, moreRows: state.moreRows.filter(({ key }) => key !== action.key) }),
        action.bills,
      );
    case 'setLink': {
      const links = new Map(state.links).set(action.invoiceId, action.value);
      if (action.value.trim() === '') links.delete(action.invoiceId);
      return linkedByHand(state, links);
    }
    case 'toggleBill':
      return toggled(state, action.invoiceId, linkLimit(action.bills, action.invoiceId));
    case 'settleOne': {
      const { invoiceId: forBillId, bills } = action;
      const cap = linkLimit(bills, forBillId);
      if (cap <= 0n) return state;
      // If the party has credit, the suggested amount can be lower than the bill's balance, or 0.
      const suggested = larger(smaller(cap, action.owedMinor ?? cap), 0n);
      const links = new Map(suggested > 0n ? [[forBillId, minorText(suggested)]] : []);
      return withSuggestedAmount({ ...state, links, auto: false, forBillId }, suggested);
    }
    case 'autoFill':
      return relinked({ ...state, auto: true, forBillId: null }, action.bills);
    case 'clearLinks':
      return linkedByHand(state, new Map());
    case 'restore':
      return action.state;
    default:
      return state;
  }
}
