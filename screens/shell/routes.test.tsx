/*
 * Tests how routes translate the parameters of an address into what they open. The editors are
 * replaced by a stub that prints its `target` as JSON, and `opened` parses that text back, so each
 * test compares plain objects without loading a real editor.
 */
import { render } from '@testing-library/react';
import type { ReactElement } from 'react';
import { expect, test, vi } from 'vitest';
import { useLocalSearchParams } from '@/ui/testing/router';
import { DocNewRoute } from '../documents/routes/DocNewRoute';
import { DocViewRoute } from '../documents/routes/DocViewRoute';
import { NewItem } from '../items/NewItem';

/**
 * Vitest moves `vi.mock` calls above the imports, so the stub they use must be created by
 * `vi.hoisted`.
 */
const editor = vi.hoisted(
  () =>
    ({ target }: { target: object }) =>
      JSON.stringify(target),
);
vi.mock('../documents/editor/SaleEditorScreen', () => ({ SaleEditorScreen: editor }));
vi.mock('../items/editor/ItemEditorScreen', () => ({ ItemEditorScreen: editor }));
// The inner quotes make the text valid JSON. A bare word would make `JSON.parse` throw.
vi.mock('../documents/view/SaleDetailScreen', () => ({ SaleDetailScreen: () => '"page"' }));

/** The `target` that the route passes to its editor, or "page" if it opens the record's page. */
function opened(route: ReactElement, query: Record<string, string | string[]>) {
  // Must be set before rendering, because the route reads the parameters while it renders.
  useLocalSearchParams.mockReturnValue(query);
  return JSON.parse(render(route).container.textContent);
}

test('"edit" in the address opens the editor of a record; of repeated parameters, only the first counts', () => {
  const open = (query = {}) => opened(<DocViewRoute docType="sale" />, { id: 'a', ...query });
  // The last query starts with "0", so the later "1" has no effect.
  for (const query of [{}, { edit: '' }, { edit: '0' }, { edit: ['0', '1'] }]) expect(open(query)).toBe('page');
  for (const edit of ['1', 'yes']) expect(open({ edit })).toEqual({ id: 'a', docType: 'sale', edit: true });
});

test('only "kind=service", in lower case, opens the form for a new service', () => {
  expect(['service', 'Service', ''].map((kind) => opened(<NewItem />, { kind }).kind)).toEqual([
    'service',
    'goods',
    'goods',
  ]);
});

test('a new document takes its sources and returned quantities from the address, and ignores malformed parts', () => {
  // Empty entries between commas are dropped, which leaves "a" and "b". In `ret`, ":3" lacks an id
  // and "l2:" lacks a quantity, so only "l1:2" remains, with its quantity still a string.
  expect(opened(<DocNewRoute docType="estimate" />, { from: 'a,,b', bulk: '1', ret: 'l1:2,:3,l2:' })).toEqual({
    id: null,
    docType: 'estimate',
    from: { sources: ['a', 'b'], bulk: true, returned: { l1: '2' } },
  });
});
