/** What a company sells. It decides which kinds of item can be added. */
export type SellKind = 'product' | 'service' | 'both';

export const parseSellKind = (text: string): SellKind => (text === 'product' || text === 'service' ? text : 'both');

export type ItemKind = 'goods' | 'service';

export const canCreateKind = (sellKind: SellKind, kind: ItemKind): boolean =>
  sellKind === 'both' || (sellKind === 'service') === (kind === 'service');

/** The requested kind if the company sells it, or else the kind that the company sells. */
export function newItemKind(sellKind: SellKind, asked: ItemKind): ItemKind {
  if (canCreateKind(sellKind, asked)) return asked;
  return sellKind === 'service' ? 'service' : 'goods';
}
