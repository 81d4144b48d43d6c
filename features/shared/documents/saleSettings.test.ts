// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { saleSettingsOf, useSaleSettings } from './saleSettings';

afterEach(cleanup);

const settingsWith = (settings: SettingValues, costView = true) =>
  saleSettingsOf({ settings, loaded: true, company: null, costView });

test('the settings of a new company', () => {
  expect(settingsWith({})).toMatchObject({
    stateCode: '',
    registration: 'regular',
    baseCurrency: 'INR',
    fyStartMonth: 4,
    charges: [],
    columns: [],
    roundOffMode: 'nearest',
    roundOffTo: '1',
    qtyDecimals: 2,
    sellKind: 'both',
    documents: {
      estimate: false,
      proforma: false,
      sale_order: false,
      purchase_order: false,
      challan: false,
      credit_note: true,
      debit_note: true,
    },
    godowns: false,
  });
  expect(settingsWith({}).paymentTerms).toHaveLength(5);
});

test('settings that depend on a switch are off when the switch is off', () => {
  const stored: SettingValues = {
    'tax.additional_cess': true,
    'tax.reverse_charge': true,
    'item.direct_barcode_scan': true,
    'item_fields.mrp': true,
    'sale.col_disc_on_mrp': true,
    'sale.col_category': true,
    'godown.block_negative_transfer': true,
  };
  const fields = {
    'tax.gst_enabled': ['gst', 'hsn', 'cess', 'placeOfSupply', 'reverseCharge'],
    'item.enabled': [
      ...['itemsEnabled', 'stock', 'lowStockDialog', 'barcode', 'directBarcodeScan'],
      ...['mrpEnabled', 'colDiscOnMrp', 'colCategory'],
    ],
    'godown.enabled': ['godowns', 'godownsBlockNegativeTransfer'],
  } as const;
  for (const [key, names] of Object.entries(fields)) {
    const withSwitch = (value: boolean) => settingsWith({ ...stored, [key]: value });
    expect(
      names.filter((name) => !withSwitch(true)[name as 'gst']),
      key,
    ).toEqual([]);
    expect(
      names.filter((name) => withSwitch(false)[name as 'gst']),
      key,
    ).toEqual([]);
  }
});

test('untidy or invalid texts in settings', () => {
  const read = settingsWith({ 'sale.round_off_to': '', 'sale.columns': ' mrp,, size ,', 'sale.payment_terms': '[{' });
  expect(read).toMatchObject({ roundOffTo: '1', columns: ['mrp', 'size'], paymentTerms: [] });
});

test('profit is only shown to users who may see costs', () => {
  expect(settingsWith({ 'sale.show_profit': true }).showProfit).toBe(true);
  expect(settingsWith({ 'sale.show_profit': true }, false).showProfit).toBe(false);
});

test('a changed setting reaches all components', async () => {
  const {
    data: { orgId, companyId, repos },
    wrapper,
  } = await openTestScope();
  const { result } = renderHook(() => [useSaleSettings(), useSaleSettings()], { wrapper });
  await waitFor(() =>
    expect(result.current.map(({ loaded, company }) => loaded && company?.id)).toEqual([companyId, companyId]),
  );
  await act(() => repos.settings.set({ orgId, companyId, key: 'sale.transport', value: true }));
  await waitFor(() => expect(result.current.map(({ transport }) => transport)).toEqual([true, true]));
});
