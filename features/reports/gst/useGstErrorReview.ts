import { useCallback, useState } from 'react';
import { toUserError, type UserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { TaxRepository } from '@/data/company/taxRepository';
import { Perm } from '@/domain/company/permissions';
import { rangeText } from '../model/reportPeriods';
import {
  type GstErrorTab,
  gstErrorCount,
  gstErrorTabLabels,
  gstErrorTabs,
  gstErrorText,
  gstInvoicePath,
  isGstErrorTab,
  needsLook,
} from './gstErrors';
import { type FirmFix, fixesLeft, type ItemFix, noGstFixes, writeBusinessFixes, writeItemFixes } from './gstFixes';
import { reviewFirmRow, reviewInvoiceRow, reviewItemRow, reviewPartyRow } from './gstReviewRows';
import { type TurnoverBand, turnoverBands } from './turnoverBands';
import { type GstReviewTarget, useGstCheck } from './useGstCheck';
import { useSavedFixes } from './useSavedFixes';

export type GstErrorReviewModel = ReturnType<typeof useGstErrorReview>;

/**
 * Lists the errors that would make GSTR-1 wrong. Some of them can be corrected right in this list, e.g. the HSN code of
 * an item.
 */
export function useGstErrorReview(
  target: GstReviewTarget & { readonly tab?: string | null },
  { navigate }: { readonly navigate: (path: string) => void },
) {
  const t = useT();
  const { companyId, repos } = useCompanyData();
  const canEditBusiness = useCan(Perm.companyManage);
  const canEditItems = useCan(Perm.itemsWrite);
  const firmName = useFirms().firms.find(({ id }) => id === target.firmId)?.name;
  const { data: taxGroups } = useRepoQuery(TaxRepository.groupsQuery(companyId), TaxRepository.mapGroups);
  const [tab, setTab] = useState<GstErrorTab>(isGstErrorTab(target.tab) ? target.tab : 'business');
  const [unitsAsOthers, setUnitsAsOthers] = useState(true);
  const [emptyStateIntra, setEmptyStateIntra] = useState(true);
  const [fixes, setFixes] = useState(noGstFixes);
  const [asking, setAsking] = useState(false);
  const [saving, setSaving] = useState(false);
  const [saveError, setSaveError] = useState<UserError | null>(null);
  const { review, ...check } = useGstCheck(target, { unitsAsOthers, emptyStateIntra, keep: true });
  const { saved, setSaved, pendingOnDevice, refresh } = useSavedFixes(check.recheck, (known) =>
    setFixes((last) => fixesLeft(last, known)),
  );

  function fixFirm(id: string, change: Partial<FirmFix>) {
    const { gstin = '', state = '' } = review?.firms.find((firm) => firm.id === id) ?? {};
    setFixes((last) => ({ ...last, firms: { ...last.firms, [id]: { gstin, state, ...last.firms[id], ...change } } }));
  }
  const fixItem = useCallback((id: string, change: ItemFix) => {
    setFixes((last) => ({ ...last, items: { ...last.items, [id]: { ...last.items[id], ...change } } }));
  }, []);

  const firms = review?.firms.map((firm) => reviewFirmRow(firm, t, fixes.firms[firm.id], saved?.firms[firm.id])) ?? [];
  const items = review?.items.map((item) => reviewItemRow(item, fixes.items[item.id] ?? {}, taxGroups, t)) ?? [];
  const onBusiness = tab === 'business';
  const onItems = tab === 'item';
  const dirty =
    (onBusiness && (fixes.band !== null || firms.some(({ id }) => id in fixes.firms))) ||
    (onItems && items.some(({ id }) => id in fixes.items));
  const unsavedFixes = fixesLeft(fixes, saved ?? noGstFixes);
  const invalid =
    (onBusiness && firms.some(({ problem }) => problem)) || (onItems && items.some(({ problem }) => problem));

  /**
   * Saves the corrections on the open tab. If a firm would lose its GSTIN, asks for confirmation first, unless `sure`
   * is set.
   */
  async function save(sure = false): Promise<{ readonly ok: boolean; readonly message?: PlainMessageId }> {
    if (!review || !dirty) return { ok: true };
    if (invalid) return { ok: false, message: 'gstErr_fixFirst' };
    if (!(onBusiness ? canEditBusiness : canEditItems)) return { ok: false, message: 'gstErr_noPermission' };
    const mustConfirm = !sure && onBusiness && firms.some((firm) => firm.gstinChange === 'removed');
    setAsking(mustConfirm);
    if (mustConfirm) return { ok: false };
    setSaving(true);
    setSaveError(null);
    try {
      const work = { review, fixes, saved: saved ?? noGstFixes };
      await (onBusiness ? writeBusinessFixes(repos, work) : writeItemFixes(repos, work, taxGroups));
      const written = onBusiness ? { band: fixes.band, firms: fixes.firms } : { items: fixes.items };
      setSaved((last) => ({ ...noGstFixes, ...last, ...written }));
      return { ok: true, message: 'gstErr_saved' };
    } catch (error) {
      setSaveError(toUserError(error));
      return { ok: false, message: 'gstErr_saveFailed' };
    } finally {
      setSaving(false);
    }
  }

  function discard() {
    setSaveError(null);
    if (onBusiness) setFixes((last) => ({ ...noGstFixes, items: last.items }));
    if (onItems) setFixes((last) => ({ ...last, items: {} }));
  }

  return {
    allowed: check.allowed,
    /** Whether the URL has both dates of the period. */
    dated: check.dated,
    loading: check.loading,
    offline: check.offline,
    error: check.failure && toUserError(check.failure),
    retry: () => void refresh(),
    subtitle: [check.dated && rangeText(target), firmName].filter(Boolean).join(' · '),
    total: gstErrorCount(review?.counts, 'total'),
    tabs: gstErrorTabs.map((id) => ({
      id,
      label: gstErrorTabLabels[id].title,
      count: gstErrorCount(review?.counts, id),
      needsLook: review !== null && needsLook(review, id),
    })),
    tab,
    setTab,

    turnover: {
      value: fixes.band ?? review?.turnoverBand ?? '',
      options: turnoverBands,
      errors: (fixes.band ? null : review?.turnoverErrors) ?? [],
      set: (band: TurnoverBand | '') => setFixes((last) => ({ ...last, band: band || null })),
    },
    firms,
    setFirmGstin: (id: string, text: string) => fixFirm(id, { gstin: text.toUpperCase() }),
    setFirmState: (id: string, state: string) => fixFirm(id, { state }),
    canEditBusiness,

    items,
    taxChoices: [{ id: '', label: t('sales_taxNone') }, ...taxGroups.map(({ id, name }) => ({ id, label: name }))],
    setItemHsn: useCallback((id: string, text: string) => fixItem(id, { hsn: text.replace(/\s/g, '') }), [fixItem]),
    setItemTax: (id: string, choice: string) => fixItem(id, { taxId: choice || null }),
    canEditItems,
    unitsAsOthers,
    setUnitsAsOthers,

    parties: review?.parties.map((party) => reviewPartyRow(party, t)) ?? [],
    openParty: (id: string) => navigate(paths.partyEdit(id)),
    invoices: review?.invoices.map((invoice) => reviewInvoiceRow(invoice, t)) ?? [],
    openInvoice: (invoice: Parameters<typeof gstInvoicePath>[0]) => navigate(gstInvoicePath(invoice)),
    emptyStateIntra,
    setEmptyStateIntra,

    editable: onBusiness || onItems,
    dirty,
    /**
     * The names of everything that has unsaved changes: the turnover, firms and items. Used by the warning before the
     * review is closed.
     */
    unsaved: [
      ...(unsavedFixes.band ? [t('gstErr_turnover')] : []),
      ...firms.filter(({ id }) => id in unsavedFixes.firms).map(({ name }) => name),
      ...items.filter(({ id }) => id in unsavedFixes.items).map(({ name }) => name),
    ],
    invalid,
    saving,
    saveError,
    awaitingSync: saved !== null,
    pendingOnDevice,
    save,
    /** Whether the user is being asked to confirm that a firm loses its GSTIN. */
    asking,
    cancelAsk: () => setAsking(false),
    discard,
    errorText: (code: string) => gstErrorText(code, t),
    back: () => navigate(paths.report('gstr1')),
  };
}
