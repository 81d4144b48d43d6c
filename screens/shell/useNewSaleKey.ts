/** Does nothing on a phone, which has no function keys. */
export function useNewSaleKey(): void {}
