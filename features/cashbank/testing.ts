/*
 * Sets up the test company for the cash and bank tests, renders hooks in it and fills in their
 * forms. A test first calls `openMoneyDesk` and then uses its `open` for each hook, so that all of
 * them share one database.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addRow, shop } from '@/data/testing/company';

/** Opens the test company with three groups in its chart of accounts. */
export async function openMoneyDesk(options?: Parameters<typeof openTestScope>[0]) {
  const scope = await openTestScope(options);
  const groups = [
    ['G_DIRECT_EXPENSES', 'expense', 1],
    ['G_INDIRECT_EXPENSES', 'expense', 1],
    ['G_LOANS', 'liability', 0],
  ] as const;
  // The id equals the code, and the group for loans is the only one that is turned off.
  for (const [code, type, enabled] of groups) {
    await addRow(scope.data.db, 'accounts', { id: code, code, name: code, type, kind: 'group', is_system: 1, enabled });
  }

  /** Renders a hook, and waits until it has loaded its data. */
  async function open<Model extends object>(useModel: () => Model) {
    const { result } = renderHook(useModel, { wrapper: scope.wrapper });
    // A hook without `isLoading` passes at once.
    await waitFor(() => expect(result.current).not.toMatchObject({ isLoading: true }));
    return result;
  }
  return { ...scope, ...scope.data, owner: { orgId: shop.orgId, companyId: shop.companyId }, open };
}

interface Editor<Form> {
  readonly form: Form;
  readonly set: (field: never, value: never) => void;
}

export function fillIn<Form>(editor: { readonly current: Editor<Form> }, fields: Partial<Form>): void {
  // Each field gets its own `act`, so the editor has rendered again before `set` is taken from it
  // for the next one.
  for (const [field, value] of Object.entries(fields)) act(() => editor.current.set(field as never, value as never));
}

export const denied = { ok: false, message: 'rejectionReason_permission_denied' };
