/** A way to pay. Its texts are message ids, and its icon one of the app's. */
interface ReceiptModeSpec {
  /** Stored with the money, and known to the device's peers. */
  readonly id: string;
  readonly label: string;
  readonly icon: string;
  /** What the reference of such a payment is called. */
  readonly referenceHint: string;
  /** Where the money goes or comes from: the till, a cheque in hand, or one of the company's bank accounts. */
  readonly account: 'cash' | 'cheque' | 'bank';
  /** Its place among the columns that a report has for the parts of a payment. */
  readonly reportPlace: number;
}

/** In the order in which a payment offers them. */
export const receiptModeTable = [
  {
    id: 'cash',
    label: 'pay_modeCash',
    icon: 'banknote',
    referenceHint: 'pay_refHintCash',
    account: 'cash',
    reportPlace: 1,
  },
  {
    id: 'upi',
    label: 'pay_modeUpi',
    icon: 'smartphone',
    referenceHint: 'pay_refHintUpi',
    account: 'bank',
    reportPlace: 3,
  },
  {
    id: 'bank',
    label: 'pay_modeBank',
    icon: 'landmark',
    referenceHint: 'pay_refHintBank',
    account: 'bank',
    reportPlace: 5,
  },
  {
    id: 'cheque',
    label: 'pay_modeCheque',
    icon: 'file-text',
    referenceHint: 'pay_refHintCheque',
    account: 'cheque',
    reportPlace: 2,
  },
  {
    id: 'card',
    label: 'pay_modeCard',
    icon: 'credit-card',
    referenceHint: 'pay_refHintCard',
    account: 'bank',
    reportPlace: 4,
  },
] as const satisfies readonly ReceiptModeSpec[];

export type ReceiptMode = (typeof receiptModeTable)[number]['id'];

const byId: ReadonlyMap<string, ReceiptModeSpec> = new Map(receiptModeTable.map((mode) => [mode.id, mode]));

export const isReceiptMode = (id: string): id is ReceiptMode => byId.has(id);

/** Money of a mode that only a newer version knows lies in a bank account, as that of nearly all modes does. */
export const accountOfMode = (id: string): ReceiptModeSpec['account'] => byId.get(id)?.account ?? 'bank';

/** How the money of a bill went that was paid as a whole at once. Older ones say no more than that a bank was its way. */
export const modeOfWhole = (paymentMode: string, receivedMode: string): string =>
  paymentMode === 'bank' && accountOfMode(receivedMode) === 'bank' ? receivedMode : paymentMode;

/** The modes whose columns come first in a report, in their order. */
export const reportModes: readonly string[] = [...receiptModeTable]
  .sort((a, b) => a.reportPlace - b.reportPlace)
  .map(({ id }) => id);
