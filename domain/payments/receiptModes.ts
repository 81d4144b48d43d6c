/** A mode of payment. Its texts are message ids, and its icon is an icon name of the app. */
interface ReceiptModeSpec {
  /** Stored with payments, and synced to other devices. */
  readonly id: string;
  readonly label: string;
  readonly icon: string;
  /** Hint for the reference of the payment, e.g. a cheque number. */
  readonly referenceHint: string;
  /** Account of the money: cash, cheques that are not cleared yet, or a bank account of the company. */
  readonly account: 'cash' | 'cheque' | 'bank';
  /** Position of the mode's column in reports that split payments by mode. */
  readonly reportPlace: number;
}

/** All modes, in the order in which the payment screen offers them. */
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

/**
 * Account of a payment's mode. An unknown mode, from a newer version of the app, counts as bank, since most modes do.
 */
export const accountOfMode = (id: string): ReceiptModeSpec['account'] => byId.get(id)?.account ?? 'bank';

/**
 * Mode of payment of a bill that was paid in full when it was saved, e.g. "upi". Older bills only store that a bank
 * account was used: their mode is "bank".
 */
export const modeOfWhole = (paymentMode: string, receivedMode: string): string =>
  paymentMode === 'bank' && accountOfMode(receivedMode) === 'bank' ? receivedMode : paymentMode;

/** Stands for a payment's discount where a report lists the payment's modes. Nothing is stored with this mode. */
export const DISCOUNT_MODE = 'discount';

/** All modes, in the order of their columns in reports. */
export const reportModes: readonly string[] = [...receiptModeTable]
  .sort((a, b) => a.reportPlace - b.reportPlace)
  .map(({ id }) => id);
