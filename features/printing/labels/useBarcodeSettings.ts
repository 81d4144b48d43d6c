import { useMemo } from 'react';
import { NoPermissionError } from '@/core/api/errors';
import { toUserError, type UserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { type T, useT } from '@/core/messages/useT';
import { CompanyRepository } from '@/data/company/companyRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { Perm } from '@/domain/company/permissions';
import { SettingsRegistry, type SettingValue, type SettingValues } from '@/domain/settings/settingsRegistry';
import { type LabelPrinterKind, type LabelSize, labelSizeName, labelSizesFor } from '@/printing/labels/labelSizes';
import { showResult } from '../../shared/editing/useAction';
import { useBatchSerialSettings } from '../../stock/tracking/useBatchSerialSettings';
import { type BarcodeField, type BarcodeFieldContext, barcodeFieldName } from './barcodeFields';
import type { BarcodeItem } from './barcodeItem';
import {
  addBarcodeCustomSize,
  barcodeFieldSetting,
  barcodeSettings,
  type CustomSizeDraft,
  usedBarcodeFields,
} from './barcodeSettings';
import { labelPrice } from './labelPrice';

type Written = { readonly ok: true } | ({ readonly ok: false } & UserError);

function nameOf(size: LabelSize, t: T): string {
  const { custom, ...sides } = labelSizeName(size);
  return custom ?? t('barcode_sizeName', sides);
}

/** The company's settings for labels, and the names of the label fields. */
export function useBarcodeSettings() {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const stored = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const company = useRepoQuery(CompanyRepository.companyQuery(companyId), CompanyRepository.mapCompany);
  const { inEffect: firm, ...firms } = useFirms();
  const taxChoices = useRepoQuery(TaxRepository.choicesQuery(companyId), TaxRepository.mapChoices);
  const batchCfg = useBatchSerialSettings();
  const canEdit = useCan(Perm.settingsManage);
  const companyName = company.data?.name ?? '';
  const chargesGst = SettingsRegistry.enabled(stored.data, 'tax.gst_enabled');
  const registration = chargesGst ? (firm ?? company.data)?.gstRegistration : 'unregistered';

  const model = useMemo(() => {
    const current = barcodeSettings(stored.data);
    const { printer, customSizes, size } = current;
    const usedFields = usedBarcodeFields(stored.data);
    const fields = current.fields.filter((field) => usedFields.includes(field));
    const names = {
      company_name: t('setting_barcode_field_company_name'),
      item_name: t('setting_barcode_field_item_name'),
      sale_price: t('setting_barcode_field_sale_price'),
      discount: t('setting_barcode_field_discount'),
    };
    const priceOf = (item: BarcodeItem) => labelPrice(item, registration ?? 'regular', taxChoices.data);
    const context: BarcodeFieldContext = { companyName, batchCfg, names, priceOf, fields };
    const named = (field: BarcodeField) => ({ field, name: barcodeFieldName(field, context) });

    async function write(values: SettingValues): Promise<Written> {
      try {
        if (!canEdit) throw new NoPermissionError();
        await repos.settings.setMany({ orgId, companyId, values });
        return { ok: true };
      } catch (error) {
        return { ok: false, ...toUserError(error) };
      }
    }
    const set = (key: string, value: SettingValue) =>
      void write({ [key]: value }).then((result) => showResult(t, result));

    const settings = {
      ...current,
      fields,
      canEdit,
      sizes: labelSizesFor(printer, customSizes).map((one) => ({
        id: one.id,
        name: nameOf(one, t),
        custom: one.custom,
        perRow: one.perRow,
      })),
      sizeName: nameOf(size, t),
      allFields: usedFields.map((field) => ({ ...named(field), on: fields.includes(field) })),
      setPrinter: (kind: LabelPrinterKind) => set('barcode.printer', kind),
      setSize: (id: string) => set('barcode.size', id),
      setField: (field: BarcodeField, on: boolean) => set(barcodeFieldSetting[field], on),
      async addCustomSize(draft: CustomSizeDraft): Promise<Written> {
        const added = addBarcodeCustomSize(customSizes, draft, `custom_${Date.now().toString(36)}`);
        if ('error' in added) return { ok: false, message: added.error, detail: null };
        return write({ 'barcode.custom_sizes': added.json, 'barcode.size': added.size.id });
      },
    };
    return { settings, context, fieldOptions: fields.map(named) };
  }, [stored.data, companyName, registration, taxChoices.data, batchCfg, canEdit, t, repos, orgId, companyId]);

  return { ...model, batchCfg, read: allReads(stored, company, firms, taxChoices) };
}
