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
  /** False while the settings are loading. Until then, they are those of a new company. */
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
  const on = (key: string) => SettingsRegistry.enabled(settings, key);
  const text = (key: string) => SettingsRegistry.stringValue(settings, key);
  const orders = on('txn.orders');
  /** Sales, purchases and expenses have no entry, since they are always in use. */
  const documents: Readonly<Partial<Record<DocType, boolean>>> = {
    estimate: on('txn.estimate'),
    proforma: on('txn.proforma'),
    sale_order: orders,
    purchase_order: orders,
    challan: on('txn.challan'),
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

    gst: on('tax.gst_enabled'),
    hsn: on('tax.hsn_enabled'),
    cess: on('tax.additional_cess'),
    placeOfSupply: on('tax.place_of_supply'),
    reverseCharge: on('tax.reverse_charge'),

    mergeSameItem: { sales: on('sale.merge_same_item'), purchases: on('purchase.merge_same_item') },
    cashByDefault: on('sale.cash_by_default'),
    billingName: on('sale.billing_name'),
    poDetails: on('sale.po_details'),
    ewayBill: on('sale.eway_bill'),
    time: on('sale.time_on_txn'),
    dueDates: on('sale.due_dates'),
    linkPayments: on('sale.link_payments'),
    paymentTerms: parsePaymentTerms(text('sale.payment_terms')),
    terms: on('sale.terms'),
    transport: on('sale.transport'),
    additionalCharges: on('sale.additional_charges'),
    charges: parseCharges(text('sale.charges')),
    txnDiscount: on('sale.txn_discount'),
    freeQty: on('sale.free_qty'),
    countColumn: on('sale.count_column'),
    showProfit: costView && on('sale.show_profit'),
    blockNegativeStock: on('sale.block_negative_stock'),
    roundOff: on('sale.round_off'),
    partyWiseRate: on('item.party_wise_rate'),
    itemUnits: on('item.units'),
    updateSalePrice: on('item.update_sale_price_from_txn'),
    lowStockDialog: on('item.low_stock_dialog'),
    roundOffMode: parseRoundOffMode(text('sale.round_off_mode')),
    roundOffTo: text('sale.round_off_to') || '1',

    /** Names of additional columns in the item lines. */
    columns: text('sale.columns')
      .split(',')
      .map((name) => name.trim())
      .filter(Boolean),
    itemWiseTax: on('item.item_wise_tax'),
    itemWiseDiscount: on('item.item_wise_discount'),
    colCategory: on('sale.col_category'),
    colItemCode: on('sale.col_item_code'),
    colDiscOnMrp: on('sale.col_disc_on_mrp'),
    mrpEnabled: on('item_fields.mrp'),
    description: on('item.description'),
    wholesale: on('item.wholesale_price'),
    itemsEnabled: on('item.enabled'),
    barcode: on('item.barcode_scan'),
    directBarcodeScan: on('item.direct_barcode_scan'),
    stock: on('item.stock_maintenance'),
    qtyDecimals: SettingsRegistry.intValue(settings, 'item.qty_decimals'),
    sellKind: parseSellKind(text('item.sell_kind')),

    loyaltyOn: on('loyalty.enabled'),
    /** Documents before this date are locked. Empty if there is no lock. */
    lockBefore: text('tax.lock_before'),
    documents,
    challanGoodsReturn: on('txn.challan_goods_return'),
    challanPrintAmount: on('txn.challan_print_amount'),
    godowns: on('godown.enabled'),
    godownsBlockNegativeTransfer: on('godown.block_negative_transfer'),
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
