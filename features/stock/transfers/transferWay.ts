/** The godowns of a transfer, e.g. "Main Godown → Back Store". */
export const transferWay = (transfer: { readonly fromGodown: string; readonly toGodown: string }): string =>
  `${transfer.fromGodown} → ${transfer.toGodown}`;
