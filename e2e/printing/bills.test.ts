import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { toDecimal } from '@/domain/money/decimal';
import type { OpenCompany } from '@/scripts/demo/device';
import { openShop } from '@/scripts/rig/shop';
import { counterOf, type SmallShop } from '@/scripts/rig/smallShop';
import { inBrowser, press, watchDialog } from '../steps';
import { printOut } from './paper';

const gst = {
  gst: [
    { kind: 'cgst', rate: toDecimal('6') },
    { kind: 'sgst', rate: toDecimal('6') },
  ],
  igst: [{ kind: 'igst', rate: toDecimal('12') }],
} as const;

/**
 * Enters three bills of 113.00 each: unpaid, partly paid and paid. Each is for a pen at 100.00, with 12% GST and a levy
 * of 1%.
 */
async function sellLevied(company: OpenCompany, shop: SmallShop) {
  const { db, hlc, deviceId, orgId, companyId } = company;
  const { bill, line, pay } = counterOf(company, shop, todayIso());
  await createRepos(db, hlc, deviceId).banks.save({
    ...{ orgId, companyId, id: shop.bank, fields: { printUpiQr: true } },
    printFirms: { upi_qr: [shop.firm], details: [] },
  });
  const levied = (taxCode: 'gst' | 'igst') => {
    const components = [...gst[taxCode], { kind: 'other', rate: toDecimal('1'), name: 'Mandi tax' } as const];
    return bill('sale', {
      partyId: shop.asha,
      lines: [{ ...line('pen', 1), gstRate: toDecimal('12'), taxCode, components, itemDescription: 'with a blue cap' }],
    });
  };
  const [unpaid, partPaid, paid] = [await levied('gst'), await levied('igst'), await levied('gst')];
  await pay('in', shop.asha, 40_00n, partPaid);
  await pay('in', shop.asha, 113_00n, paid);
  return { unpaid, partPaid, paid };
}

/** The pages that the bill's preview sends to the print dialog: both themes, then the receipt. */
async function papersOf(page: Page, printed: string[], id: string): Promise<string[]> {
  await page.goto(`/sales/${id}/print`);
  for (const theme of ['Modern', 'GST']) {
    await press(page, theme);
    await press(page, 'Print');
  }
  await press(page, 'Print receipt');
  await expect.poll(() => printed.length).toBe(3);
  return printed.splice(0);
}

inBrowser('a bill on paper', () => {
  test('its taxes add up to its total, and its QR code asks for the unpaid amount', async () => {
    const { page, more } = await openShop({ stock: 'small', fill: sellLevied });
    const printed = await watchDialog(page);
    const reader = await page.context().newPage();
    const halves = /CGST.*6% 6\.00 6% 6\.00 1\.00 13\.00|@12% on 100\.00: CGST 6\.00, SGST 6\.00, Mandi tax 1% 1\.00/;
    const whole = /IGST.*12% 12\.00 1\.00 13\.00|@12% on 100\.00: IGST 12\.00, Mandi tax 1% 1\.00/;
    for (const [id, taxes, open] of [
      [more.unpaid, halves, '113.00'],
      [more.partPaid, whole, '73.00'],
      [more.paid, halves, null],
    ] as const) {
      for (const html of await papersOf(page, printed, id)) {
        const paper = await printOut(reader, html);
        const text = paper.texts.join(' ');
        expect(text).toMatch(taxes);
        expect(text).toMatch(/Mandi tax 1%/);
        expect(text).toMatch(/Total\s*:?\s*₹?113\.00/);
        expect(text).toContain('with a blue cap');
        expect((await paper.codes()).map((code) => new URL(code).searchParams.get('am'))).toEqual(open ? [open] : []);
      }
    }
  });
});
