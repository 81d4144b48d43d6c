import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { type Company, CompanyRepository } from '@/data/company/companyRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { Perm } from '@/domain/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import { parseRoundOffMode } from '@/domain/money/roundOff';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { parseSellKind } from '../../items/sellKind';
import { parseCharges } from './charges';
import { parsePaymentTerms } from './paymentTerms';

interface Sources {
  readonly settings: SettingValues;
  /** False while the settings are loading. The defaults of a new company apply until then. */
  readonly loaded: boolean;
  readonly company: Company | null;
  /** Whether the user may see costs. */
  readonly costView: boolean;
}

/** The company's settings for documents, items and stock. */
export type SaleSettings = ReturnType<typeof saleSettingsOf>;

/**
 * Reads the settings. A switch is on only if all switches that it depends on are on, too; `SettingsRegistry` knows
 * which ones.
 */
export function saleSettingsOf({ settings, loaded, company, costView }: Sources) {
  const isOn = (key: string) => SettingsRegistry.enabled(settings, key);
  const text = (key: string) => SettingsRegistry.stringValue(settings, key);
  const orders = isOn('txn.orders');
  /** Sales, purchases and expenses have no entry, since they are always in use. */
  const documents: Readonly<Partial<Record<DocType, boolean>>> = {
    estimate: isOn('txn.estimate'),
    proforma: isOn('txn.proforma'),
    sale_order: orders,
    purchase_order: orders,
    challan: isOn('txn.challan'),
    credit_note: true,
    debit_note: true,
  };
  return {
    loaded,
    settings,
    company,
    stateCode: company?.stateCode ?? '',
    registration: company?.gstRegistration ?? 'regular',
    baseCurrency: company?.baseCurrency ?? 'INR',
    fyStartMonth: company?.fyStartMonth ?? 4,

    gst: isOn('tax.gst_enabled'),
    hsn: isOn('tax.hsn_enabled'),
    cess: isOn('tax.additional_cess'),
    placeOfSupply: isOn('tax.place_of_supply'),
    reverseCharge: isOn('tax.reverse_charge'),

    mergeSameItem: { sales: isOn('sale.merge_same_item'), purchases: isOn('purchase.merge_same_item') },
    cashByDefault: isOn('sale.cash_by_default'),
    billingName: isOn('sale.billing_name'),
    poDetails: isOn('sale.po_details'),
    ewayBill: isOn('sale.eway_bill'),
    time: isOn('sale.time_on_txn'),
    dueDates: isOn('sale.due_dates'),
    linkPayments: isOn('sale.link_payments'),
    paymentTerms: parsePaymentTerms(text('sale.payment_terms')),
    terms: isOn('sale.terms'),
    transport: isOn('sale.transport'),
    additionalCharges: isOn('sale.additional_charges'),
    charges: parseCharges(text('sale.charges')),
    txnDiscount: isOn('sale.txn_discount'),
    freeQty: isOn('sale.free_qty'),
    countColumn: isOn('sale.count_column'),
    showProfit: costView && isOn('sale.show_profit'),
    blockNegativeStock: isOn('sale.block_negative_stock'),
    roundOff: isOn('sale.round_off'),
    partyWiseRate: isOn('item.party_wise_rate'),
    updateSalePrice: isOn('item.update_sale_price_from_txn'),
    lowStockDialog: isOn('item.low_stock_dialog'),
    roundOffMode: parseRoundOffMode(text('sale.round_off_mode')),
    roundOffTo: text('sale.round_off_to') || '1',

    /** Ids of additional columns in the item lines, e.g. "mrp". People type them in capitals, too. */
    columns: text('sale.columns')
      .split(',')
      .map((name) => name.trim().toLowerCase())
      .filter(Boolean),
    itemWiseTax: isOn('item.item_wise_tax'),
    itemWiseDiscount: isOn('item.item_wise_discount'),
    colCategory: isOn('sale.col_category'),
    colItemCode: isOn('sale.col_item_code'),
    colDiscOnMrp: isOn('sale.col_disc_on_mrp'),
    mrpEnabled: isOn('item_fields.mrp'),
    description: isOn('item.description'),
    wholesale: isOn('item.wholesale_price'),
    itemsEnabled: isOn('item.enabled'),
    barcode: isOn('item.barcode_scan'),
    directBarcodeScan: isOn('item.direct_barcode_scan'),
    stock: isOn('item.stock_maintenance'),
    qtyDecimals: SettingsRegistry.intValue(settings, 'item.qty_decimals'),
    sellKind: parseSellKind(text('item.sell_kind')),

    loyaltyOn: isOn('loyalty.enabled'),
    /** Days before this date are locked. Empty if there is no lock. */
    lockBefore: text('tax.lock_before'),
    documents,
    // Applies to open challans, too, after challans were switched off.
    challanGoodsReturn: SettingsRegistry.value(settings, 'txn.challan_goods_return') === true,
    godowns: isOn('godown.enabled'),
    godownsBlockNegativeTransfer: isOn('godown.block_negative_transfer'),
  };
}

/** The settings of the open company, kept up to date. */
export function useSaleSettings(): SaleSettings {
  const { companyId } = useCompanyData();
  const { data: settings, isLoading } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const { data: company } = useRepoQuery(CompanyRepository.companyQuery(companyId), CompanyRepository.mapCompany);
  const costView = useCan(Perm.costView);
  return useMemo(
    () => saleSettingsOf({ settings, loaded: !isLoading, company, costView }),
    [settings, isLoading, company, costView],
  );
}
