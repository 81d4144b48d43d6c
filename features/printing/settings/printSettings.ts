import { useMemo } from 'react';
import { NoPermissionError } from '@/core/api/errors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { type T, useT } from '@/core/messages/useT';
import { inOwnWords } from '@/core/settings/ownWords';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { Perm } from '@/domain/company/permissions';
import { SettingsRegistry, type SettingValue, type SettingValues } from '@/domain/settings/settingsRegistry';
import { thermalColumnKeys } from '@/printing/model/columns';
import { type ColumnSetting, parseColumnSetting, resolveColumns, serializeColumnSetting } from './columnSetting';
import {
  copyLabels,
  htmlThemeFrom,
  pageOptionsFrom,
  parseDocTitles,
  printingTypeFrom,
  receiptOptionsFrom,
  settingChoice,
  thermalTextSizeFrom,
} from './printOptions';

/** The company's settings for printed pages and receipts. */
export type PrintLayout = ReturnType<typeof printLayoutOf>;

export function printLayoutOf(stored: SettingValues, t: T) {
  const values = inOwnWords(stored, t);
  const on = (name: string) => SettingsRegistry.enabled(values, `print.${name}`);
  const text = (key: string) => SettingsRegistry.stringValue(values, key);
  const columns = parseColumnSetting(text('print.item_columns'));
  const thermalColumns = parseColumnSetting(text('thermal.item_columns'), thermalColumnKeys);
  const copies = text('print.copies');
  return {
    values,
    theme: htmlThemeFrom(values),
    page: pageOptionsFrom(values),
    copies,
    copyLabels: copyLabels(copies, t),
    /** The language for the amount in words. */
    wordsLanguage: t('print_wordsLanguage') === 'hi' ? ('hi' as const) : ('en' as const),
    amountWords: settingChoice<'indian' | 'international' | 'none'>(values, 'print.amount_words'),
    billOfSupplyAuto: on('bill_of_supply_auto'),
    show: {
      logo: on('show_logo'),
      address: on('show_address'),
      email: on('show_email'),
      phone: on('show_phone'),
      gstin: on('show_gstin'),
      totalQty: on('total_qty'),
      amountDecimals: on('amount_decimals'),
      received: on('received'),
      balance: on('balance'),
      partyBalance: on('party_balance'),
      youSaved: on('you_saved'),
      amountGrouping: on('amount_grouping'),
      description: on('description'),
      terms: on('terms'),
      receivedBy: on('received_by'),
      deliveredBy: on('delivered_by'),
      signature: on('signature'),
      paymentMode: on('payment_mode'),
      acknowledgement: on('acknowledgement'),
      taxDetails: on('tax_details'),
    },
    header: { website: text('print.website'), signatureText: text('print.signature_text') },
    columns,
    printColumns: resolveColumns(columns, t),
    thermalColumns,
    docTitles: parseDocTitles(text('print.doc_titles')),
    receipt: receiptOptionsFrom(values, thermalColumns),
    thermal: {
      copies: SettingsRegistry.intValue(values, 'thermal.copies'),
      textStyling: SettingsRegistry.enabled(values, 'thermal.text_styling'),
      printingType: printingTypeFrom(values),
      textSize: thermalTextSizeFrom(values),
    },
  };
}

export type PrintSettings = ReturnType<typeof usePrintSettings>;

/**
 * The company's print settings, always up to date. A setter throws if it fails. The new value arrives through the
 * query.
 */
export function usePrintSettings() {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const {
    data: values,
    isLoading,
    error,
    retry,
  } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const canManage = useCan(Perm.settingsManage);

  return useMemo(() => {
    async function set(key: string, value: SettingValue) {
      if (!canManage) throw new NoPermissionError();
      await repos.settings.set({ orgId, companyId, key, value });
    }
    return {
      ...printLayoutOf(values, t),
      isLoading,
      error,
      retry,
      canManage,
      set,
      setColumns: (columns: readonly ColumnSetting[]) => set('print.item_columns', serializeColumnSetting(columns)),
      setThermalColumns: (columns: readonly ColumnSetting[]) =>
        set('thermal.item_columns', serializeColumnSetting(columns)),
      setDocTitles: (titles: Readonly<Record<string, string>>) => set('print.doc_titles', JSON.stringify(titles)),
    };
  }, [values, t, isLoading, error, retry, canManage, repos, orgId, companyId]);
}
