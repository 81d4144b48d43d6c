import { CODE128_QUIET, code128Modules } from './code128';
import { EAN13_QUIET, ean13Modules, isEan13 } from './ean13';

export interface BarcodeSymbol {
  readonly symbology: 'ean13' | 'code128';
  readonly text: string;
  /** "1" for each module of bar, "0" for each of space. */
  readonly modules: string;
  /** The light margin that a scanner needs, in modules. */
  readonly quiet: { readonly left: number; readonly right: number };
}

/** No check digit is ever added or mended: the label must scan as the very code that the item has. */
export function encodeBarcode(text: string): BarcodeSymbol {
  if (isEan13(text)) return { symbology: 'ean13', text, modules: ean13Modules(text), quiet: EAN13_QUIET };
  const quiet = { left: CODE128_QUIET, right: CODE128_QUIET };
  return { symbology: 'code128', text, modules: code128Modules(text), quiet };
}

export const modulesWithQuiet = ({ modules, quiet }: BarcodeSymbol): number =>
  quiet.left + modules.length + quiet.right;
