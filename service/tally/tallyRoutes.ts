/*
 * Offers three routes for a company: a connection test, the push of a sale to Tally, and the
 * download of the same data as XML. Each first checks the member's permission and then reads the
 * settings, which stops the request if Tally is turned off. Push and download read the stored sale
 * in the same way; only the test and the push need Tally's address.
 */
import { Hono } from 'hono';
import { Perm } from '@/domain/company/permissions';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { requireMember } from '../team/membership';
import { callTally, tallyAddress } from './callTally';
import { mastersOf } from './masters';
import { mastersFile, pushSale, voucherFile } from './push';
import { passedOn } from './replies';
import { listRequest, tallyKey } from './requests';
import { storedSale } from './storedSale';
import { tallySettings } from './tallySettings';

/** Sends sales to the shop's TallyPrime, or gives them as XML files. */
export function tallyRoutes(store: Store) {
  const app = new Hono();
  const seller = requireMember(store, Perm.salesInvoice);
  const path = '/companies/:company/tally';

  app.post(`${path}/test`, requireMember(store, Perm.settingsManage), async (c) => {
    const { url, company } = tallySettings(store, c.var.member.companyId);
    // Null means no usable answer. A reply without a list still counts as reachable, with no
    // companies.
    const reply = await callTally(tallyAddress(url), listRequest('Company'));
    const openCompanies = reply?.names ?? [];
    // The company is reported as found or not only if Tally answered and the settings name one;
    // otherwise the value is null.
    return c.json({
      reachable: reply !== null,
      url,
      reply: reply ? `companies open: ${openCompanies.length}` : 'no answer',
      companies: passedOn(openCompanies),
      company,
      company_found: reply && company ? openCompanies.some((name) => tallyKey(name) === tallyKey(company)) : null,
    });
  });

  app.post(`${path}/sales/:sale/push`, seller, async (c) => {
    const { companyId } = c.var.member;
    const settings = tallySettings(store, companyId);
    // The address is checked before the sale is read, so an unusable one is reported first.
    const url = tallyAddress(settings.url);
    const sale = storedSale(store, companyId, c.req.param('sale'), settings.salesLedger);
    return c.json(await pushSale(url, sale, settings));
  });

  app.get(`${path}/sales/:sale/xml`, seller, (c) => {
    const { companyId } = c.var.member;
    const settings = tallySettings(store, companyId);
    const sale = storedSale(store, companyId, c.req.param('sale'), settings.salesLedger);
    const part = c.req.query('part');
    if (part !== 'masters' && part !== 'voucher') {
      throw new Problem(422, 'VALIDATION_FAILED', 'The part is "masters" or "voucher".');
    }
    // Tally is not asked here, so the masters are all those of the sale, including any that Tally
    // has.
    const file =
      part === 'masters' ? mastersFile(mastersOf(sale, settings.withItems), settings) : voucherFile(sale, settings);
    return c.body(file, 200, { 'Content-Type': 'application/xml; charset=utf-8' });
  });

  return app;
}
