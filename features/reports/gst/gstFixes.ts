import type { GstErrorReview } from '@/core/api/gstReview';
import type { CompanyRepos } from '@/core/company/repos';
import type { TaxGroupSummary } from '@/data/company/taxRepository';
import { type TurnoverBand, turnoverForBand } from './turnoverBands';

export interface FirmFix {
  readonly gstin: string;
  readonly state: string;
}

export interface ItemFix {
  readonly hsn?: string;
  /** Id of the tax group. Null for no tax. */
  readonly taxId?: string | null;
}

/** Corrections that the user has entered in the GST review, by firm and item id. */
export interface GstFixes {
  readonly band: TurnoverBand | null;
  readonly firms: Readonly<Record<string, FirmFix>>;
  readonly items: Readonly<Record<string, ItemFix>>;
}

export const noGstFixes: GstFixes = { band: null, firms: {}, items: {} };

function unsaved<Fix>(fixes: Readonly<Record<string, Fix>>, saved: Readonly<Record<string, Fix>>) {
  return Object.fromEntries(
    Object.entries(fixes).filter(([id, fix]) => JSON.stringify(fix) !== JSON.stringify(saved[id])),
  );
}

/** The corrections that are not in `saved`: those entered or changed since the last save. */
export const fixesLeft = (fixes: GstFixes, saved: GstFixes): GstFixes => ({
  band: fixes.band === saved.band ? null : fixes.band,
  firms: unsaved(fixes.firms, saved.firms),
  items: unsaved(fixes.items, saved.items),
});

export interface FixesToWrite {
  readonly review: GstErrorReview;
  readonly fixes: GstFixes;
  /**
   * Corrections saved since the service made `review`. New values are compared with them, so that undoing a correction
   * is written, too.
   */
  readonly saved: GstFixes;
}

const gstinOf = ({ gstin }: FirmFix) => gstin.trim().toUpperCase();

export async function writeBusinessFixes({ firms }: CompanyRepos, { review, fixes, saved }: FixesToWrite) {
  for (const firm of review.firms) {
    const [fix, stored = firm] = [fixes.firms[firm.id], saved.firms[firm.id]];
    if (fix && (gstinOf(fix) !== stored.gstin || fix.state !== stored.state)) {
      // Writes an empty GSTIN only if the firm had one before: another device may have entered one since the review.
      const gstin = gstinOf(fix);
      await firms.updateFirm(firm.id, { ...((gstin || stored.gstin) && { gstin }), stateCode: fix.state });
    }
    const turnoverIn = (band: TurnoverBand | null) =>
      band ? turnoverForBand(band, firm.turnoverMinor) : firm.turnoverMinor;
    if (fixes.band && turnoverIn(fixes.band) !== turnoverIn(saved.band)) {
      await firms.setAggregateTurnover(firm.id, turnoverIn(fixes.band));
    }
  }
}

export async function writeItemFixes(
  { items }: CompanyRepos,
  { review, fixes, saved }: FixesToWrite,
  taxGroups: readonly TaxGroupSummary[],
) {
  for (const item of review.items) {
    const { hsn, taxId } = fixes.items[item.id] ?? {};
    const stored = { ...item, ...saved.items[item.id] };
    const group = taxGroups.find(({ id }) => id === taxId);
    const tax = {
      groupId: group?.id ?? null,
      gstRate: group?.gstRate.toFixed() ?? '0',
      cessRate: group?.cessRate.toFixed() ?? '0',
    };
    await items.setGstFields(item.id, {
      ...(hsn !== undefined && hsn !== stored.hsn && { hsnSac: hsn }),
      ...(taxId !== undefined && tax.groupId !== stored.taxId && { tax }),
    });
  }
}
