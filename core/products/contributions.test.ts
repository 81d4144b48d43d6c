import { expect, test } from 'vitest';
import { documentEditorSectionsOf, homeCardsOf, sourceLabelOf } from './contributions';
import { kelvara } from './kelvara';

const native = () => null;
const card = (id: string, order: number) => ({ id, order, native });
const product = {
  ...kelvara,
  homeCards: [card('c', 2), card('a', 1), card('b', 1)],
  documentEditorSections: [
    { id: 'weight', docTypes: ['sale', 'challan'] as const, native },
    { id: 'never', docTypes: [], native },
  ],
  sourceLabels: { order: (id: string) => `Order ${id}` },
};

test('a product adds to the screens of the app', () => {
  expect(homeCardsOf(product).map(({ id }) => id)).toEqual(['a', 'b', 'c']);
  expect(product.homeCards[0]?.id).toBe('c');
  expect(documentEditorSectionsOf(product, 'sale').map(({ id }) => id)).toEqual(['weight']);
  expect(sourceLabelOf(product, { type: 'order', id: '7' })).toBe('Order 7');
  expect([sourceLabelOf(product, { type: 'gift', id: '7' }), sourceLabelOf(product, null)]).toEqual([null, null]);
  expect([homeCardsOf(kelvara), sourceLabelOf(kelvara, { type: 'order', id: '7' })]).toEqual([[], null]);
});
