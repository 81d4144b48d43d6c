import { type ColumnKey, type ItemDetailKey, thermalColumnKeys } from './columns';

export const receiptThemes = ['theme1', 'theme2', 'theme3', 'theme4', 'theme5'] as const;

export type ReceiptTheme = (typeof receiptThemes)[number];

/** What a thermal receipt shows. */
export interface ReceiptOptions {
  readonly theme: ReceiptTheme;
  readonly showLogo: boolean;
  readonly showAddress: boolean;
  readonly showEmail: boolean;
  readonly showPhone: boolean;
  /** Shows the GSTIN and the state. */
  readonly showGstin: boolean;
  readonly itemColumns: readonly ColumnKey[];
  readonly totalQty: boolean;
  readonly received: boolean;
  readonly balance: boolean;
  readonly partyBalance: boolean;
  readonly taxDetails: boolean;
  readonly youSaved: boolean;
  readonly amountInWords: boolean;
  readonly description: boolean;
  readonly terms: boolean;
  readonly paymentMode: boolean;
  readonly upiQr: boolean;
  /** The blank lines after the receipt. */
  readonly extraLines: number;
  readonly itemDetails?: readonly ItemDetailKey[];
}

export const defaultReceiptOptions: ReceiptOptions = {
  theme: 'theme1',
  showLogo: false,
  showAddress: true,
  showEmail: false,
  showPhone: true,
  showGstin: true,
  itemColumns: thermalColumnKeys,
  totalQty: true,
  received: true,
  balance: true,
  partyBalance: false,
  taxDetails: true,
  youSaved: true,
  amountInWords: false,
  description: true,
  terms: true,
  paymentMode: false,
  upiQr: true,
  extraLines: 2,
};
