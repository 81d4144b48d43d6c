/*
 * Prepares a company with fixed firm, bank and printer data, and wraps the steps that print tests
 * share. The data is written before the scope is returned, so hooks rendered afterwards find it
 * complete. A test opens the shop, saves a bill, passes its id to the preview, and then checks the
 * print mocks or the stored print count.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { PlatformPrint } from '@/core/device/platform';
import { PRINTER_PREFS_KEY, type PrinterConfig } from '@/core/settings/printerConfig';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { documentInput, line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { bankPrintKinds } from '@/domain/company/bankPrint';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { type PrintedKind, usePrintActions } from './usePrintActions';

type Changes = NonNullable<Parameters<typeof openTestScope>[0]>;

export const twoSoaps = line('plain', '2', { description: 'Soap', hsnSac: '3401', unitCode: 'PCS', taxCode: 'gst' });

/**
 * Opens a test company with the firm "A & B Stores" in Tamil Nadu and the UPI id x@y, on a phone whose print functions
 * are mocks.
 */
export async function openPrintShop({
  platform,
  role,
  settings = {},
  printer,
}: Changes & { settings?: SettingValues; printer?: Partial<PrinterConfig> } = {}) {
  const print = {
    html: vi.fn<PlatformPrint['html']>(async () => {}),
    pdf: vi.fn<NonNullable<PlatformPrint['pdf']>>(async (_, { fileName }) => ({
      uri: 'file:bill',
      fileName,
      mimeType: 'application/pdf',
    })),
    share: vi.fn<NonNullable<PlatformPrint['share']>>(async () => {}),
  };
  // `platform` is spread last, so a test can replace `print` or the printer transport. The `print`
  // returned below still holds the mocks created here, even if a test passes its own.
  const scope = await openTestScope({ role, platform: { print, printerTransport: () => null, ...platform } });
  const { db, repos, finalizer, orgId, companyId } = scope.data;
  const set = (values: SettingValues) => repos.settings.setMany({ orgId, companyId, values });
  await set(settings);
  // State code 33 equals the `placeOfSupply` that `bill` passes, so by default the supply stays
  // within one state.
  await db.execute(
    "UPDATE firms SET name = 'A & B Stores', state_code = '33', gstin = '33AAAAA0000A1Z9' WHERE id = ?",
    [shop.firmId],
  );
  await db.execute(
    "UPDATE bank_accounts SET upi_id = 'x@y', print_upi_qr = 1, account_no = '77', print_details = 1 WHERE id = ?",
    [shop.bankId],
  );
  // Links the bank account to the firm once for each kind. The kind also serves as the row id, so
  // it must be unique in the list.
  for (const kind of bankPrintKinds) {
    await addRow(db, 'bank_account_print_firms', {
      id: kind,
      bank_account_id: shop.bankId,
      firm_id: shop.firmId,
      kind,
    });
  }
  if (printer) await scope.core.platform.prefs.set(PRINTER_PREFS_KEY, JSON.stringify(printer));

  return {
    ...scope,
    print,
    set,
    /**
     * Saves a document and returns its id. By default it is a sale of two soaps for 236.00 on credit. Its number is
     * INV/26-27/7.
     */
    async bill(docType: DocumentInput['docType'] = 'sale', more: Partial<DocumentInput> = {}) {
      // `more` is spread last, so it can replace the default lines and the place of supply.
      const { invoiceId } = await finalizer.finalizeNew(
        documentInput(docType, { placeOfSupply: '33', lines: [twoSoaps], ...more }),
      );
      // Overwrites the number given on saving, so tests can expect a fixed text. Each bill saved
      // this way gets the same number; tell several bills apart by id.
      await db.execute("UPDATE invoices SET number = 'INV/26-27/7' WHERE id = ?", [invoiceId]);
      return invoiceId;
    },
    async preview(id: string, kind?: PrintedKind, { asChallan = false, wrapper = scope.wrapper } = {}) {
      const { result } = renderHook(() => usePrintActions(id, kind, { asChallan }), { wrapper });
      // Waits for both the record and the device's printer settings. With the record alone, a test
      // could act before the stored printer choice is known.
      await waitFor(() => expect([result.current.isLoading, result.current.device.loaded]).toEqual([false, true]));
      return result;
    },
    // A record that was never printed may hold null, which counts as 0. The table name is put into
    // the SQL text, because a placeholder can stand only for a value.
    printCount: async (id: string, table = 'invoices') =>
      (await db.get(`SELECT COALESCE(print_count, 0) AS n FROM ${table} WHERE id = ?`, [id])).n,
  };
}
