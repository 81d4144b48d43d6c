/**
 * Remembers the bank account of each row of a payment. If the user changes a row from UPI to cash and back, its account
 * is selected again.
 */
export function lastBanks() {
  const banks = new Map<string, string>();
  return (rowKey: string, current: string | null | undefined, usual: string | null): string | null => {
    if (current) banks.set(rowKey, current);
    return banks.get(rowKey) ?? usual;
  };
}
