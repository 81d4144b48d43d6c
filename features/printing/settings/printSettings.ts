/*
 * Turns the company's stored setting values into one typed object for printed pages and receipts,
 * and adds the means to change them. The layout comes from a plain function that uses no hooks;
 * the hook feeds it the values of the settings query and the current messages, then adds the
 * loading state, the user's right to change settings and the setters. No changed value is kept
 * here: a setter writes to the repository, and a new layout follows once the query delivers new
 * values.
 */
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
  // Every read below goes through this result and not through `stored`. A read from `stored` would
  // skip the step that takes the messages into account.
  const values = inOwnWords(stored, t);
  // Adds the prefix itself, so `isOn('show_logo')` reads `print.show_logo`. `text` takes the full
  // key instead, because it also reads keys that start with `thermal.`.
  const isOn = (name: string) => SettingsRegistry.enabled(values, `print.${name}`);
  const text = (key: string) => SettingsRegistry.stringValue(values, key);
  const columns = parseColumnSetting(text('print.item_columns'));
  // Used twice below: returned as it is, and passed to the receipt options, so both come from the
  // same parsed list.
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
    billOfSupplyAuto: isOn('bill_of_supply_auto'),
    show: {
      logo: isOn('show_logo'),
      address: isOn('show_address'),
      email: isOn('show_email'),
      phone: isOn('show_phone'),
      gstin: isOn('show_gstin'),
      totalQty: isOn('total_qty'),
      amountDecimals: isOn('amount_decimals'),
      received: isOn('received'),
      balance: isOn('balance'),
      partyBalance: isOn('party_balance'),
      youSaved: isOn('you_saved'),
      amountGrouping: isOn('amount_grouping'),
      description: isOn('description'),
      terms: isOn('terms'),
      receivedBy: isOn('received_by'),
      deliveredBy: isOn('delivered_by'),
      signature: isOn('signature'),
      paymentMode: isOn('payment_mode'),
      acknowledgement: isOn('acknowledgement'),
      taxDetails: isOn('tax_details'),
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

/** The company's print settings, always up to date. A setter throws if it fails. */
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

  // The result keeps its identity until one of the dependencies changes. `usePrintActions` has
  // this object among the dependencies of its print job, so a new object on each render would
  // rebuild the job each time.
  return useMemo(() => {
    async function set(key: string, value: SettingValue) {
      // Checked before the repository is touched. Since the function is async, the error arrives
      // as a rejected promise, so a caller must await or catch it.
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
      // The whole list becomes one string under one key. Pass the complete list, not just the
      // changed column.
      setColumns: (columns: readonly ColumnSetting[]) => set('print.item_columns', serializeColumnSetting(columns)),
      setThermalColumns: (columns: readonly ColumnSetting[]) =>
        set('thermal.item_columns', serializeColumnSetting(columns)),
      // Stored as JSON text under one key, which `printLayoutOf` reads back with `parseDocTitles`.
      // Pass all titles together, since they are written as one value.
      setDocTitles: (titles: Readonly<Record<string, string>>) => set('print.doc_titles', JSON.stringify(titles)),
    };
  }, [values, t, isLoading, error, retry, canManage, repos, orgId, companyId]);
}
