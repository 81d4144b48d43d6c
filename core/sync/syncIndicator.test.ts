// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { markTold } from '@/data/rejections/notices';
import { shop } from '@/data/testing/company';
import { openTestScope, syncStatus } from '../company/testing';
import { constant } from '../testing';
import { useRejectedCount, useSyncIndicator } from './syncIndicator';
import { useRefusalNews } from './useRefusalNews';

afterEach(cleanup);

test.each([
  ['sale_edit', 'period_locked', 1, 'sync_error', 'Not saved: Edit of Sale bill · INV-7'],
  ['sale', '', 1, 'sync_error', 'Not saved: Sale bill INV-7'],
  ['other', 'serial_sold', 0, 'sync_synced', 'Same serial number used in two entries'],
  ['payment_in_edit', 'bill_marked_paid', 1, 'sync_error', 'Payment saved, but its bill was already marked as paid'],
  ['payment_in_edit', 'bill_not_linked', 1, 'sync_error', 'Bill or return saved, but not linked'],
])(
  'a notice about a %s for "%s" is told once, and counts if it needs attention',
  async (docType, reason, count, label, text) => {
    const status = constant(syncStatus({ connected: true }));
    const { data, wrapper } = await openTestScope({ status });
    await data.db.execute('DELETE FROM ps_crud');
    const read = () => ({ news: useRefusalNews(), sync: useSyncIndicator(), rejected: useRejectedCount() });
    const { result } = renderHook(read, { wrapper });
    await waitFor(() => expect(result.current.sync).toMatchObject({ label: 'sync_synced', pending: 0 }));
    await data.db.execute(
      "INSERT INTO rejected_documents (id, company_id, doc_type, number, reason) VALUES ('n', ?, ?, 'INV-7', ?)",
      [shop.companyId, docType, reason],
    );
    await waitFor(() => expect(result.current.news?.text).toBe(text));
    expect([result.current.rejected.count, result.current.sync.label]).toEqual([count, label]);
    await markTold(data.db, ['n']);
    await waitFor(() => expect(result.current.news).toBeNull());
    expect(result.current.rejected.count).toBe(count);
  },
);
