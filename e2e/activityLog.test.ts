/*
 * Runs one company through the steps of its working life, in the local database of a device as
 * well as by calls to the service, and then reads the activity log back from the service. Each
 * entry passes through `toActivityEntry` and `describeActivity` and becomes one line of the inline
 * snapshot. The lines stand in the order of the steps, so moving, adding or removing a step
 * changes the snapshot too. Later steps use ids from earlier ones, such as the item, the second
 * godown and the tax rates.
 */
import { expect, test, vi } from 'vitest';
import { describeActivity } from '@/core/activity/describeActivity';
import { toActivityEntry } from '@/core/api/activity';
import { createRepos } from '@/core/company/repos';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { roleLabel } from '@/core/team/teamLabels';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { readQuery } from '@/data/store/readQuery';
import { toDecimal } from '@/domain/money/decimal';
import { billingActivityLabels } from '@/features/activity/billingActivityLabels';
import { openTestCompany } from '@/service/testing/testCompany';
import { openTestDevice } from '@/service/testing/testDevice';

const { t } = createFormatter('en', english);
/**
 * `five` serves as a cost per piece, a quantity and a tax percentage, so changing it alters
 * several snapshot lines.
 */
const [date, five] = ['2026-06-15', toDecimal('5')];

test('the activity log describes everything that the app does in sentences, without ids, JSON or paise', async () => {
  // Keeps the output quiet and also records it: the link of the second invitation is taken from
  // the last recorded call further down.
  const consoleLog = vi.spyOn(console, 'log').mockImplementation(() => undefined);
  const shop = await openTestCompany();
  const device = await openTestDevice(shop, 'counter1');
  await device.pull();
  const { db, hlc, finalizer, items, parties, stock, settings } = device;
  const { orgId, companyId, firmId, branchId = '' } = device.bill();
  const owner = { orgId, companyId };
  // These repositories write to the device's own database with the device's clock, so their
  // changes are part of the same history as those of `items`, `parties` and `finalizer`.
  const masters = new MasterRepository(db, hlc);
  const taxes = new TaxRepository(db, hlc);
  const company = new CompanyRepository(db, hlc);
  const pictures = createRepos(db, hlc, device.deviceId).itemImages;

  const category = await masters.createCategory({ ...owner, name: 'Office' });
  const unit = await masters.createUnit({ ...owner, code: 'TIN', name: 'Tins' });
  // Creates a category and deletes it at once. The line about the deletion must still give the
  // name Toys, although the row is deleted by the time the log is read.
  await masters.softDelete('categories', await masters.createCategory({ ...owner, name: 'Toys' }));
  const pen = await items.save({ ...owner, fields: { name: 'Pen', kind: 'goods', track_stock: 1 } });
  // With an `id`, saving changes the existing item. The unit and the category are stored as ids,
  // and the log has to show them as Tins and Office.
  await items.save({ ...owner, id: pen, fields: { sale_price: '120', unit_id: unit, category_id: category } });
  const image = { thumb: 'x', full: 'x', width: 1, height: 1, contentType: 'image/webp' };
  await pictures.add({ ...owner, itemId: pen, image });
  const second = await pictures.add({ ...owner, itemId: pen, image });
  await pictures.setPrimary(pen, second);
  // The second picture is the main one at this point. Removing it therefore gives two lines: one
  // for the removal, and one for the change of the main picture that follows from it.
  await pictures.remove(second);
  const ink = await items.save({ ...owner, fields: { name: 'Ink' } });
  await items.delete(ink);
  // Clearing `deleted_at` brings the item back, and the log calls this restoring, not changing.
  await masters.update('items', ink, { deleted_at: null });

  const set = (key: string, value: boolean | number | string) => settings.set({ ...owner, key, value });
  await set('godown.enabled', true);
  // Sets the value that the setting already has. The snapshot has one line for both calls, so a
  // repeated value must not add a second one.
  await set('godown.enabled', true);
  await set('item.description', false);
  // The amount is in paise: 20,000 is shown as ₹200.00. The old value, ₹100.00, was never set
  // here, so the log has to fill in the default.
  await set('loyalty.earn_amount_per_point', 20_000);
  await set('sale.round_off_mode', 'up');
  // A list stored as JSON is described as "changed", without its content.
  await set('sale.charges', '[{"name":"Freight"}]');
  const godown = {
    name: 'Shed',
    phone: '',
    email: '',
    gstin: '',
    pincode: '',
    addressText: '',
    godownType: 'godown',
  } as const;
  const shed = await company.createBranch({ ...owner, ...godown });
  await company.updateBranch(shed, { ...owner, ...godown, name: 'Barn', addressText: 'Mill Road' });
  const shelf = { ...owner, branchId, itemId: pen, costPerUnit: five };
  // Gives two lines: the item's opening fields change, and the stock itself is set to 20.
  await stock.recordOpeningStock({ ...shelf, qty: toDecimal('20'), asOf: new Date('2026-06-01T06:00Z') });
  // Takes 5 of the 20 pieces away, which leaves 15. The transfer below then moves 5 of them to the
  // second godown.
  await stock.adjustStock({ ...shelf, delta: five.negated() });
  const moved = { ...owner, date, fromGodownId: branchId, toGodownId: shed, lines: [{ itemId: pen, qty: five }] };
  await finalizer.saveStockTransfer(moved);

  // Builds an opening balance that the shop owes. The amount is in paise, so 50,000 becomes
  // "₹500.00 to pay".
  const opening = (amountMinor: bigint) => ({ side: 'payable', amountMinor, asOf: date }) as const;
  const fields = { name: 'Ravi', kind: 'customer', credit_limit_minor: 500_000 };
  const ravi = await parties.save({ ...owner, fields, opening: opening(50_000n) });
  const town = await parties.createGroup({ ...owner, name: 'Town' });
  const raised = { kind: 'both', credit_limit_minor: 1_000_000, billing_address: '{"line1":"Fort"}', group_id: town };
  // Changes the party's fields and its opening balance in one save, which the log describes in two
  // lines. A balance of zero is shown without a side.
  await parties.save({ ...owner, id: ravi, fields: raised, opening: opening(0n) });
  // `pointsC` counts hundredths of a point, so 250 is logged as +2.5.
  await new LoyaltyRepository(db, hlc).adjust({
    ...owner,
    partyId: ravi,
    pointsC: 250n,
    date,
    expiresOn: null,
    note: 'Gift',
  });

  const rate = (name: string) => taxes.createRate({ ...owner, name, component: 'cess', percent: five });
  // The calls run one after the other, since each is awaited within the list. Low is therefore
  // logged before High in every run.
  const [low, high] = [await rate('Low'), await rate('High')];
  const luxury = await taxes.createGroup({ ...owner, name: 'Luxury', rateIds: [low] });
  // Here the rates change and the name stays; the next call changes both. The log must list just
  // the fields that differ.
  await taxes.updateGroup(luxury, { ...owner, name: 'Luxury', rateIds: [high] });
  await taxes.updateGroup(luxury, { ...owner, name: 'Rich', rateIds: [low, high] });
  await taxes.deleteGroup(luxury);
  const size = await masters.createCustomField({
    ...owner,
    entity: 'item',
    key: 'size',
    label: 'Size',
    type: 'select',
  });
  // The options are JSON too, so the log may say that they changed but may not print them.
  await masters.update('custom_field_defs', size, { options: '["S","M"]' });
  // The last two digits are paise, set apart by the underscore: 1,500,000 rupees, which the log
  // groups the Indian way as ₹15,00,000.00.
  await new FirmRepository(db, hlc).setAggregateTurnover(firmId, 1_500_000_00n);

  const cash = { ...owner, date, kind: 'cash_adjust_add', amountMinor: 100n } as const;
  // The fixed id lets the next calls amend and delete this same transfer.
  await finalizer.saveTransfer(cash, { id: 'cash' });
  // Changes date, kind and amount together. This must give one line with three changes, and the
  // line about the deletion must show the amended kind and amount.
  await finalizer.amendTransfer('cash', {
    ...cash,
    date: '2026-06-16',
    kind: 'cash_adjust_reduce',
    amountMinor: 123_456n,
  });
  await finalizer.deleteTransfer('cash');
  // The second device pulls before the first one has pushed its bill, so it does not know that
  // number 1 is taken.
  const other = await openTestDevice(shop, 'counter2');
  await other.pull();
  // Both devices give their bill the number 1. The first push is accepted and the second is
  // rejected, so the devices must take their turns in this order and not run in parallel.
  for (const each of [device, other]) {
    await each.finalizer.finalizeNew(each.bill());
    await each.push();
  }

  const role = (await shop.post('roles', { name: 'Clerk', permissions: [] })).body.id;
  // The log names the role as it is called after the change, so this line and the next one say
  // Desk, not Clerk.
  await shop.patch(`roles/${role}`, { name: 'Desk', permissions: [] });
  await shop.remove(`roles/${role}`);
  const invite = async (email: string) => (await shop.post('invitations', { email, role: 'biller' })).body.id;
  const invitation = await invite('dev@example.in');
  await shop.post(`invitations/${invitation}/resend`);
  await shop.remove(`invitations/${invitation}`);
  await invite('bina@example.in');
  // Only the last logged call is read, so nothing may log between the invitation and this line.
  const link = /invite\/([\w-]+)/.exec(`${consoleLog.mock.lastCall}`)?.[1];
  // Bina accepts with a token of her own. That is why this line of the log begins with her address
  // and not with the owner's.
  const bina = (
    await shop.service.call('POST', `/invitations/${link}/accept`, { token: shop.service.signUp('bina@example.in') })
  ).body;
  await shop.patch(`members/${bina.user_id}`, { role: 'accountant' });
  await shop.remove(`members/${bina.user_id}`);
  await shop.service.call('PATCH', `/companies/${companyId}`, { token: shop.token, body: { name: 'Asha Mart' } });
  // `body` is spread last, so `params` given by a caller replaces the default ones as a whole.
  const file = (path: string, body: object) =>
    shop.service.app.request(`/v1/companies/${companyId}/reports/${path}`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${shop.token}` },
      body: JSON.stringify({ params: { from: date, to: date, firm_id: firmId }, ...body }),
    });
  await file('sale/export', { title: 'Sale Report', columns: [{ id: 'date', label: 'Date' }] });
  await file('gstr1/gst-export', { format: 'gst-json' });
  // The date cannot be read, so no report is made. The snapshot has no line with this title: a
  // failed export must not be logged as an export.
  await file('sale/export', { title: 'Never made', params: { from: 'no day' } });

  // Read after all the steps, so the map holds the latest names. The device made these rows itself
  // and needs no further pull for them.
  const names = await readQuery(db, MasterRepository.namesQuery(companyId), MasterRepository.mapNames);
  const options = {
    roleLabel: (name: string) => t(roleLabel(name)),
    nameOf: (id: string) => names.get(id),
    activityLabels: [billingActivityLabels],
  };
  // The limit must stay above the number of entries that the steps produce, or some lines would be
  // missing from the snapshot.
  const entries: Parameters<typeof toActivityEntry>[0][] = (await shop.get('activity?limit=200')).body.items;
  // The service gives the newest entry first. Reversing the list puts the lines in the order of
  // the steps above.
  const lines = entries.toReversed().map((entry) => {
    const { text, about, changes } = describeActivity(toActivityEntry(entry), t, options);
    // Joins the sentence, what it is about and the changed fields with bars, and shortens the
    // owner's address to A. An empty `about` is left out, so that no blank part appears between
    // two bars.
    return [
      text.replace('asha@example.in', 'A'),
      ...(about ? [about] : []),
      ...changes.map(({ field, from, to }) => `${field} ${from} → ${to}`),
    ].join(' | ');
  });
  // An id, JSON or an amount in paise would show up here as plain text. Read changed lines before
  // updating the snapshot, because an update accepts whatever the app produced.
  expect(lines).toMatchInlineSnapshot(`
    [
      "A created the company",
      "A added category Office",
      "A added unit Tins",
      "A added category Toys",
      "A deleted category Toys",
      "A added item Pen",
      "A changed item Pen | Category blank → Office | Sale price blank → ₹120 | Unit blank → Tins",
      "A added a picture to Pen",
      "A added a picture to Pen",
      "A changed the main picture of Pen",
      "A removed a picture from Pen",
      "A changed the main picture of Pen",
      "A added item Ink",
      "A deleted item Ink",
      "A restored item Ink",
      "A changed the setting Godown management & Stock transfer | Stock Transfer Between Godowns | Value No → Yes",
      "A changed the setting Description | Item settings | Value Yes → No",
      "A changed the setting Amount for 1 point | Loyalty points | Amount ₹100.00 → ₹200.00",
      "A changed the setting Round off by | Sale invoice | Value Nearest → Up To",
      "A changed the setting Additional charges list | Sale invoice | Value blank → changed",
      "A added a branch",
      "A edited the branch Barn | Address blank → changed | Name Shed → Barn",
      "A changed item Pen | Opening stock date blank → 01/06/2026 | Opening stock price blank → ₹5 | Opening quantity blank → 20",
      "A set opening stock of Pen: 20",
      "A adjusted stock of Pen by -5",
      "A moved stock of Pen (5)",
      "A added party Ravi",
      "A set the opening balance of Ravi: ₹500.00 to pay",
      "A added party group Town",
      "A changed party Ravi | Credit limit ₹5,000.00 → ₹10,000.00 | Type Customer → Both | Billing address blank → changed | Group blank → Town",
      "A changed the opening balance of Ravi from ₹500.00 to pay to ₹0.00",
      "A adjusted loyalty points of Ravi by +2.5: Gift",
      "A added tax rate Low",
      "A added tax rate High",
      "A added tax rate Luxury",
      "A changed tax rate Luxury | Rates Low → High",
      "A changed tax rate Rich | Name Luxury → Rich | Rates High → High + Low",
      "A deleted tax rate Rich",
      "A added custom field Size",
      "A changed custom field Size | Options blank → changed",
      "A changed firm Asha Stores | Aggregate turnover blank → ₹15,00,000.00",
      "A added transaction | Cash Increase · ₹1.00",
      "A changed transaction | Cash Reduce · ₹1,234.56 | Amount ₹1.00 → ₹1,234.56 | Type Cash Increase → Cash Reduce | Adjustment Date 15/06/2026 → 16/06/2026",
      "A deleted transaction | Cash Reduce · ₹1,234.56",
      "A's document was accepted by the server | Sale bill 1 · ₹100.00",
      "A's document was rejected: 1 is used already.",
      "A created the role Clerk",
      "A changed the role Desk",
      "A deleted the role Desk",
      "A invited dev@example.in as Biller",
      "A sent an invitation again",
      "A cancelled an invitation",
      "A invited bina@example.in as Biller",
      "bina@example.in joined as Biller",
      "A changed bina@example.in's role to CA / Accountant",
      "A removed bina@example.in from the company",
      "A updated the company details",
      "A exported Sale Report",
      "A exported GSTR-1",
    ]
  `);
});
