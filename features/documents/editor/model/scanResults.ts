/** The results of scans. Codes without an item are collected in a list, because one snackbar would replace another. */
export interface ScanResults {
  readonly added: number;
  /** Key of the line that the last scan has added, or whose quantity it has raised. */
  readonly lineKey: string | null;
  readonly notFound: readonly string[];
  /** Inactive items whose code was scanned. They are not added. */
  readonly inactive: readonly { readonly code: string; readonly name: string }[];
  /** Codes that several items have. The user was asked which item is meant, and has chosen none. */
  readonly unchosen: readonly string[];
  readonly failed: { readonly codes: readonly string[]; readonly error: unknown } | null;
  /** Items whose code was scanned into a text box that keeps it, e.g. into the notes. The bill did not get them. */
  readonly inText: readonly { readonly code: string; readonly name: string }[];
}

export const noScans: ScanResults = {
  added: 0,
  lineKey: null,
  notFound: [],
  inactive: [],
  unchosen: [],
  failed: null,
  inText: [],
};

/** The codes that were scanned but are not on the bill, or the names of their items if these are known. */
export const unbilledGoods = ({ notFound, inactive, unchosen, failed, inText }: ScanResults): readonly string[] => [
  ...notFound,
  ...inactive.map(({ name }) => name),
  ...unchosen,
  ...(failed?.codes ?? []),
  ...inText.map(({ name }) => name),
];

/**
 * Removes codes from those that are not on the bill, because their items were added. A code can also be the serial
 * number of a piece that is now on the bill.
 */
export function withBilledCodes(scans: ScanResults, billed: readonly string[]): ScanResults {
  const billedCodes = new Set(billed.map((code) => code.trim()));
  const isOther = (code: string) => !billedCodes.has(code);
  const failedCodes = scans.failed?.codes.filter(isOther) ?? [];
  return {
    ...scans,
    notFound: scans.notFound.filter(isOther),
    inactive: scans.inactive.filter(({ code }) => isOther(code)),
    unchosen: scans.unchosen.filter(isOther),
    failed: scans.failed && failedCodes.length > 0 ? { ...scans.failed, codes: failedCodes } : null,
    inText: scans.inText.filter(({ code }) => isOther(code)),
  };
}
