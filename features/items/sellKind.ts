/** What a company sells, and so which kinds of item can be made. */
export type SellKind = 'product' | 'service' | 'both';

export const parseSellKind = (text: string): SellKind => (text === 'product' || text === 'service' ? text : 'both');
