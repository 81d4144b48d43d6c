import { act, renderHook, waitFor } from '@testing-library/react';
import { expect } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { documentInput } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { openPartiesShop } from '../parties/testing';
import { useListState } from './list/listStore';

interface DocumentsShopOptions {
  readonly settings?: SettingValues;
  /** Permissions that the user lacks. The user has all others. */
  readonly without?: readonly string[];
}

const allTypesOn = { 'txn.estimate': true, 'txn.proforma': true, 'txn.orders': true, 'txn.challan': true };

/** The seeded shop with every type of document switched on, for tests of its lists and pages. */
export async function openDocumentsShop({ settings, without }: DocumentsShopOptions = {}) {
  const books = await openPartiesShop({}, { ...allTypesOn, ...settings });
  const { db, finalizer } = books;
  if (without) {
    const permissions = JSON.stringify(Object.values(Perm).filter((perm) => !without.includes(perm)));
    await addRow(db, 'roles', { id: 'own', name: 'Own role', permissions });
    await addRow(db, 'company_members', { id: 'me', user_id: shop.userId, role: 'custom', custom_role_id: 'own' });
  }
  // Resets the lists: they keep their filters until the app is closed, and all test shops have the same company id.
  for (const docType of ['sale', 'purchase', 'estimate', 'challan', 'credit_note'] as const) {
    const { result, unmount } = renderHook(() => useListState(docType), { wrapper: books.wrapper });
    unmount();
    result.current[1]({ companyId: null });
  }
  return {
    ...books,
    /** Saves a document of 118.00 with today's date. `more` changes its fields. */
    book: (id: string, docType: DocType, more: Partial<DocumentInput> = {}) =>
      act(() => finalizer.finalizeNew(documentInput(docType, { docDate: todayIso(), ...more }), { id })),
    /** Waits until no more queries run, and returns those that ran since the last call. */
    async queriesAtRest() {
      const all: string[] = [];
      await waitFor(async () => {
        await act(() => books.rows('SELECT 1'));
        const more = books.takeQueries();
        all.push(...more);
        expect(more).toEqual([]);
      });
      return all;
    },
  };
}

export type DocumentsShop = Awaited<ReturnType<typeof openDocumentsShop>>;
