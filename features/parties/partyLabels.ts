import type { PlainMessageId } from '@/core/messages/useT';

export const partyKindOptions = [
  { id: 'customer', label: 'parties_kindCustomer', icon: 'user' },
  { id: 'supplier', label: 'parties_kindSupplier', icon: 'package' },
  { id: 'both', label: 'parties_kindBoth', icon: 'users' },
] as const;

export const gstTypeOptions = [
  { id: 'unregistered', label: 'parties_gstUnregistered' },
  { id: 'regular', label: 'parties_gstRegular' },
  { id: 'composition', label: 'parties_gstComposition' },
  { id: 'overseas', label: 'parties_gstOverseas' },
] as const;

export const kindLabel = (kind: string | null): PlainMessageId =>
  (partyKindOptions.find(({ id }) => id === kind) ?? partyKindOptions[0]).label;

export const gstTypeLabel = (gstType: string | null): PlainMessageId =>
  (gstTypeOptions.find(({ id }) => id === gstType) ?? gstTypeOptions[0]).label;

/** The initials for a party's avatar. Split by code point, because half of an emoji would show as a box. */
export function initials(name: string): string {
  const words = name.split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map(([first = '']) => first.toUpperCase()).join('') || '?';
}
