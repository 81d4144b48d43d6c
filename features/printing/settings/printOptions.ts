/*
 * Translates the flat map of stored setting values into the typed options that the page and
 * receipt renderers take. Choices pass through `settingChoice`, which replaces unknown values with
 * the registry's default, while switches and numbers are read by the registry's own functions. The
 * setting keys are plain strings that must match the registry, since the compiler does not link
 * them to the option fields. Document titles and copy labels are worked out separately, from text
 * passed in directly.
 */
import type { T } from '@/core/messages/useT';
import { readJson } from '@/data/store/jsonText';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import type { Orientation, Paper } from '@/printing/html/paper';
import type { ItemDetailKey } from '@/printing/model/columns';
import type { HtmlTheme, PageAccent, PageOptions, PrintSize } from '@/printing/model/pageOptions';
import type { ReceiptOptions, ReceiptTheme } from '@/printing/model/receiptOptions';
import type { ColumnSetting } from './columnSetting';

export type PrintingType = 'text_printing' | 'local_language' | 'label_printing';

/**
 * Taken out of the registry and called as plain functions, so they must not rely on `this`.
 */
const { enabled, intValue } = SettingsRegistry;

/**
 * The stored option of a setting. If a newer version of the app has stored an option that is unknown here, this gives
 * the default.
 */
export function settingChoice<Choice extends string>(values: SettingValues, key: string): Choice {
  // The cast to `Choice` is not checked, so the type a caller names must cover the options that
  // the registry lists for the key. For a key that the registry lacks, the result is undefined
  // despite the type.
  const def = SettingsRegistry.lookup(key);
  const stored = SettingsRegistry.stringValue(values, key);
  // Searches the list of options and does not look up a property, so a stored paper of
  // 'constructor' is rejected like any other unknown word.
  return (def?.options.includes(stored) ? stored : def?.defaultValue) as Choice;
}

export const htmlThemeFrom = (values: SettingValues) => settingChoice<HtmlTheme>(values, 'print.theme');
export const receiptThemeFrom = (values: SettingValues) => settingChoice<ReceiptTheme>(values, 'thermal.theme');
export const printingTypeFrom = (values: SettingValues) => settingChoice<PrintingType>(values, 'thermal.printing_type');
export const thermalTextSizeFrom = (values: SettingValues) => settingChoice<PrintSize>(values, 'thermal.text_size');

export const pageOptionsFrom = (values: SettingValues): PageOptions => ({
  accent: settingChoice<PageAccent>(values, 'print.accent'),
  paper: settingChoice<Paper>(values, 'print.paper'),
  orientation: settingChoice<Orientation>(values, 'print.orientation'),
  companyNameSize: settingChoice<PrintSize>(values, 'print.company_name_size'),
  textSize: settingChoice<PrintSize>(values, 'print.text_size'),
  repeatHeader: enabled(values, 'print.repeat_header'),
  minRows: intValue(values, 'print.min_rows'),
  expandTable: enabled(values, 'print.expand_table'),
  topSpaceMm: intValue(values, 'print.top_space_mm'),
});

/** For each item detail: the last part of the setting that switches it on, and its key in the printed lines. */
const itemDetails: readonly (readonly [setting: string, key: ItemDetailKey])[] = [
  ['batch_no', 'batch_no'],
  ['expiry', 'expiry'],
  ['mfg_date', 'mfg_date'],
  ['size', 'size'],
  ['model_no', 'model'],
  ['serial_no', 'serial'],
];

/**
 * Full setting keys, such as 'print.model_no'. They differ from the keys in the printed lines,
 * where the same detail is called 'model'.
 */
export const printItemDetailKeys = itemDetails.map(([setting]) => `print.${setting}`);
export const thermalItemDetailKeys = itemDetails.map(([setting]) => `thermal.${setting}`);

/**
 * The result follows the order of `itemDetails`, not that of the stored values. With only
 * 'thermal.serial_no' and 'thermal.size' on, the target 'thermal' gives 'size', then 'serial'.
 */
export const itemDetailsOn = (values: SettingValues, target: 'print' | 'thermal'): ItemDetailKey[] =>
  itemDetails.filter(([setting]) => enabled(values, `${target}.${setting}`)).map(([, key]) => key);

/**
 * The columns are passed in already parsed, since they are not simple switches. Those that are on
 * keep their order, which sets the order on the receipt. Their own headings are dropped here,
 * because only the keys are passed on.
 */
export function receiptOptionsFrom(values: SettingValues, columns: readonly ColumnSetting[]): ReceiptOptions {
  // Adds the 'thermal.' prefix, so the names below are only the last part of each setting key.
  // Some differ from the field they fill: 'amount_words' sets `amountInWords`.
  const isOn = (name: string) => enabled(values, `thermal.${name}`);
  return {
    theme: receiptThemeFrom(values),
    showLogo: isOn('show_logo'),
    showAddress: isOn('show_address'),
    showEmail: isOn('show_email'),
    showPhone: isOn('show_phone'),
    showGstin: isOn('show_gstin'),
    itemColumns: columns.filter((column) => column.on).map(({ key }) => key),
    totalQty: isOn('total_qty'),
    received: isOn('received'),
    balance: isOn('balance'),
    partyBalance: isOn('party_balance'),
    taxDetails: isOn('tax_details'),
    youSaved: isOn('you_saved'),
    amountInWords: isOn('amount_words'),
    description: isOn('description'),
    terms: isOn('terms'),
    paymentMode: isOn('payment_mode'),
    upiQr: isOn('upi_qr'),
    extraLines: intValue(values, 'thermal.extra_lines'),
    itemDetails: itemDetailsOn(values, 'thermal'),
  };
}

/** The company's own titles for documents, by document type. */
export function parseDocTitles(text: string): Readonly<Record<string, string>> {
  const stored = readJson(text);
  // An array is an object too, so without its own check '["a"]' would give a title for a document
  // type called "0".
  if (typeof stored !== 'object' || stored === null || Array.isArray(stored)) return {};
  // Drops single entries that are not text and keeps the rest: {"sale":"Bill","expense":1} gives
  // only the title for "sale".
  return Object.fromEntries(Object.entries(stored).filter(([, title]) => typeof title === 'string'));
}

/**
 * Gives one label per copy, in the order original, duplicate, triplicate. Any other value of
 * `copies` gives an empty list, which means no labels and not zero copies.
 */
export function copyLabels(copies: string, t: T): string[] {
  const two = [t('print_copyOriginal'), t('print_copyDuplicate')];
  if (copies === 'original_duplicate_triplicate') return [...two, t('print_copyTriplicate')];
  return copies === 'original_duplicate' ? two : [];
}
