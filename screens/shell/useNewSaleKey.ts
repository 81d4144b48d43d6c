/** A phone has no function keys. */
export function useNewSaleKey(): void {}
