/** "Main Godown → Back Store". */
export const transferWay = (transfer: { readonly fromGodown: string; readonly toGodown: string }): string =>
  `${transfer.fromGodown} → ${transfer.toGodown}`;
