import { CODE128_QUIET, code128Modules } from './code128';
import { EAN13_QUIET, ean13Modules, isEan13 } from './ean13';

export interface BarcodeSymbol {
  readonly symbology: 'ean13' | 'code128';
  readonly text: string;
  /** "1" for each module of a bar, "0" for each module of a space. */
  readonly modules: string;
  /** The quiet zones (blank margins) that a scanner needs, in modules. */
  readonly quiet: { readonly left: number; readonly right: number };
}

/**
 * Encodes a valid EAN-13 code as EAN-13, and other texts as Code 128. It never adds or corrects a check digit: the
 * label must scan as exactly the item's code.
 */
export function encodeBarcode(text: string): BarcodeSymbol {
  if (isEan13(text)) return { symbology: 'ean13', text, modules: ean13Modules(text), quiet: EAN13_QUIET };
  const quiet = { left: CODE128_QUIET, right: CODE128_QUIET };
  return { symbology: 'code128', text, modules: code128Modules(text), quiet };
}

export const modulesWithQuiet = ({ modules, quiet }: BarcodeSymbol): number =>
  quiet.left + modules.length + quiet.right;
