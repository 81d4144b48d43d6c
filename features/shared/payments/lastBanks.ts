/** Remembers the account of each row while its way of paying takes none: UPI, tapped again after cash, has its bank back. */
export function lastBanks() {
  const banks = new Map<string, string>();
  return (rowKey: string, current: string | null | undefined, usual: string | null): string | null => {
    if (current) banks.set(rowKey, current);
    return banks.get(rowKey) ?? usual;
  };
}
