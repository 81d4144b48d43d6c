import { type Decimal, zero } from '../money/decimal';
import { rupeesToPaise } from '../money/paise';
import type { RoundOffMode } from '../money/roundOff';
import type { GstRegistration, LineKind, SupplyType, TaxCode, TaxComponentKind } from './gstTerms';

export interface GstLineInput {
  qty: Decimal;
  /** In the document's currency. Only a charge without tax can be negative. */
  unitPrice: Decimal;
  /** An amount in the document's currency. */
  discount?: Decimal | null;
  /** In percent, for CGST and SGST together. */
  gstRate: Decimal;
  cessRate?: Decimal | null;
  /** Whether the unit price includes tax. */
  inclusive?: boolean;
  kind?: LineKind;
  taxCode?: TaxCode | null;
  /** The taxes of a custom tax group, in percent. They replace `gstRate`. */
  components?: readonly { kind: TaxComponentKind; rate: Decimal }[] | null;
}

export interface GstDocInput {
  lines: readonly GstLineInput[];
  registration: GstRegistration;
  supplyType: SupplyType;
  supplierState: string;
  placeOfSupply: string;
  /** Empty means the base currency. */
  currency: string;
  baseCurrency: string;
  /** Units of the base currency for one unit of the document's currency. */
  exchangeRate: Decimal;
  baseMinorUnits?: number;
  foreignMinorUnits?: number;
  roundOff?: boolean;
  /** A fixed round-off amount. It replaces `roundOffMode` and `roundOffTo`. */
  roundOffAmount?: Decimal | null;
  roundOffMode?: RoundOffMode;
  roundOffTo?: Decimal;
  /** Discount on the whole document, in its currency. It is subtracted after tax. */
  docDiscount?: Decimal | null;
  /**
   * Under reverse charge, the buyer pays the tax to the government and not to the supplier. The tax is computed, but is
   * not part of the total.
   */
  reverseCharge?: boolean;
}

/** Amounts by tax. "other" is for taxes that are not GST. */
export type TaxAmounts = Readonly<Record<'cgst' | 'sgst' | 'igst' | 'cess' | 'other', Decimal>>;

/** All amounts have 4 decimals. Except for `foreignTotal`, they are in the base currency. */
export interface GstLineResult extends TaxAmounts {
  /** In the document's currency. If the price includes tax, this amount does, too. */
  readonly foreignTotal: Decimal;
  readonly taxable: Decimal;
}

/** Totals in the base currency. */
interface GstDocFields {
  readonly lines: readonly GstLineResult[];
  /** Items and charges, with 4 decimals. */
  readonly taxableTotal: Decimal;
  readonly cgst: Decimal;
  readonly sgst: Decimal;
  readonly igst: Decimal;
  readonly cess: Decimal;
  readonly roundOff: Decimal;
  readonly grandTotal: Decimal;
  readonly grandTotalMinor: bigint;
  /** In minor units of the document's currency. 0 if that is the base currency. */
  readonly foreignGrandTotalMinor: bigint;
  readonly docDiscount?: Decimal;
  /**
   * Value of the items, without charges such as freight. Includes tax, except under reverse charge. The discount on the
   * document cannot be higher.
   */
  readonly subTotal?: Decimal;
  /** With 4 decimals. */
  readonly chargesTaxable?: Decimal;
  readonly other?: Decimal;
}

export class GstDocResult implements Required<GstDocFields> {
  readonly lines: readonly GstLineResult[];
  readonly taxableTotal: Decimal;
  readonly cgst: Decimal;
  readonly sgst: Decimal;
  readonly igst: Decimal;
  readonly cess: Decimal;
  readonly roundOff: Decimal;
  readonly grandTotal: Decimal;
  readonly grandTotalMinor: bigint;
  readonly foreignGrandTotalMinor: bigint;
  readonly docDiscount: Decimal;
  readonly subTotal: Decimal;
  readonly chargesTaxable: Decimal;
  readonly other: Decimal;

  constructor(fields: GstDocFields) {
    this.lines = fields.lines;
    this.taxableTotal = fields.taxableTotal;
    this.cgst = fields.cgst;
    this.sgst = fields.sgst;
    this.igst = fields.igst;
    this.cess = fields.cess;
    this.roundOff = fields.roundOff;
    this.grandTotal = fields.grandTotal;
    this.grandTotalMinor = fields.grandTotalMinor;
    this.foreignGrandTotalMinor = fields.foreignGrandTotalMinor;
    this.docDiscount = fields.docDiscount ?? zero;
    this.subTotal = fields.subTotal ?? zero;
    this.chargesTaxable = fields.chargesTaxable ?? zero;
    this.other = fields.other ?? zero;
  }

  get otherMinor(): bigint {
    return rupeesToPaise(this.other);
  }

  get cgstMinor(): bigint {
    return rupeesToPaise(this.cgst);
  }

  get sgstMinor(): bigint {
    return rupeesToPaise(this.sgst);
  }

  get igstMinor(): bigint {
    return rupeesToPaise(this.igst);
  }

  get cessMinor(): bigint {
    return rupeesToPaise(this.cess);
  }

  get roundOffMinor(): bigint {
    return rupeesToPaise(this.roundOff);
  }

  get taxableTotalMinor(): bigint {
    return rupeesToPaise(this.taxableTotal);
  }

  get docDiscountMinor(): bigint {
    return rupeesToPaise(this.docDiscount);
  }

  get chargesTaxableMinor(): bigint {
    return rupeesToPaise(this.chargesTaxable);
  }
}
