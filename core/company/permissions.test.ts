// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { addRow, shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import { useCan, usePermissions } from './permissions';
import { openTestScope } from './testing';

afterEach(cleanup);

test('permissions follow the member’s row once it is synced, and every change of the custom role', async () => {
  const { data, wrapper } = await openTestScope({ role: 'viewer' });
  const { result } = renderHook(
    () => ({ ...usePermissions(), sells: useCan(Perm.salesInvoice), manages: useCan(Perm.companyManage) }),
    { wrapper },
  );
  expect(result.current).toMatchObject({ role: 'accountant', sells: false });

  const permissions = JSON.stringify([Perm.salesInvoice, Perm.companyManage, 'of.tomorrow']);
  await addRow(data.db, 'roles', { id: 'counter', name: 'Counter', permissions });
  await addRow(data.db, 'company_members', {
    id: 'm',
    user_id: shop.userId,
    role: 'custom',
    custom_role_id: 'counter',
  });
  await waitFor(() => expect(result.current).toMatchObject({ customRoleName: 'Counter', sells: true, manages: false }));
  expect([...result.current.perms]).toEqual([Perm.salesInvoice]);

  await data.db.execute("UPDATE roles SET deleted_at = 'now'");
  await waitFor(() => expect(result.current).toMatchObject({ role: 'custom', customRoleName: null, sells: false }));
});
