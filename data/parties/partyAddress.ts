/** The parts of an address as its form holds them. */
export interface AddressInput {
  readonly label?: string;
  readonly line1?: string;
  readonly line2?: string;
  readonly city?: string;
  readonly pincode?: string;
  readonly stateCode?: string;
}

/** A stored address as it is read back. */
export interface PartyAddress extends AddressInput {
  readonly line1: string;
}

/** The stored names of the parts, in the order in which they are written. */
const parts = [
  ['label', 'label'],
  ['line1', 'line1'],
  ['line2', 'line2'],
  ['city', 'city'],
  ['pincode', 'pincode'],
  ['stateCode', 'state_code'],
] as const;

export type StoredAddress = Partial<Record<(typeof parts)[number][1], string>>;

/** The address as parties store it: without its empty parts. */
export function addressJson(address: AddressInput): StoredAddress {
  return Object.fromEntries(
    parts.flatMap(([part, stored]) => {
      const value = address[part]?.trim();
      return value ? [[stored, value]] : [];
    }),
  );
}

/** Null for an address with nothing in it, and for whatever else other versions of the app may have left there. */
export function toAddress(stored: unknown): PartyAddress | null {
  if (typeof stored !== 'object' || stored === null) return null;
  const values = stored as Readonly<Record<string, unknown>>;
  const found = parts.flatMap(([part, name]) => (typeof values[name] === 'string' ? [[part, values[name]]] : []));
  return found.some(([, value]) => value !== '') ? { line1: '', ...Object.fromEntries(found) } : null;
}
