import { smaller } from '../money/smaller';
import { compareText } from '../shared/compareText';

/** Points are counted in hundredths everywhere: 150 is 1.5 points. */
export interface LoyaltyRules {
  readonly earnAmountPerPointMinor: bigint;
  readonly minInvoiceToEarnMinor: bigint;
  readonly redeemValuePerPointMinor: bigint;
  readonly minInvoiceToRedeemMinor: bigint;
  /** The share of a bill that points may pay; 0 sets no cap. */
  readonly maxRedeemPct: number;
  /** 0 keeps points for ever. */
  readonly expiryDays: number;
}

export interface LoyaltyEntry {
  readonly date: string;
  /** Above 0 for points earned or added, below for points used or removed. */
  readonly pointsC: bigint;
  /** The first day on which the points can no longer be used. */
  readonly expiresOn: string | null;
}

export interface LoyaltyBalance {
  /** Below 0 when more was used than ever earned. */
  readonly availableC: bigint;
  readonly expiredC: bigint;
  /** The expired points of each given entry. */
  readonly expiredByRow: bigint[];
}

function pointsEarned(rules: LoyaltyRules, amountMinor: bigint): bigint {
  const { earnAmountPerPointMinor, minInvoiceToEarnMinor } = rules;
  if (earnAmountPerPointMinor <= 0n || amountMinor <= 0n || amountMinor < minInvoiceToEarnMinor) return 0n;
  return (amountMinor * 100n) / earnAmountPerPointMinor;
}

function maxRedeemable(rules: LoyaltyRules, billMinor: bigint, availableC: bigint): bigint {
  const { redeemValuePerPointMinor, minInvoiceToRedeemMinor, maxRedeemPct } = rules;
  if (redeemValuePerPointMinor <= 0n || availableC <= 0n || billMinor <= 0n || billMinor < minInvoiceToRedeemMinor) {
    return 0n;
  }
  const payableMinor = maxRedeemPct > 0 ? (billMinor * BigInt(maxRedeemPct)) / 100n : billMinor;
  const payableC = (payableMinor * 100n) / redeemValuePerPointMinor;
  return smaller(payableC, availableC);
}

function valueMinor(rules: LoyaltyRules, pointsC: bigint): bigint {
  if (pointsC <= 0n || rules.redeemValuePerPointMinor <= 0n) return 0n;
  return (pointsC * rules.redeemValuePerPointMinor) / 100n;
}

/** Points that a document has used already, with what they were worth then. */
export interface KeptPoints {
  readonly pointsC: bigint;
  readonly valueMinor: bigint;
}

export const noPointsKept: KeptPoints = { pointsC: 0n, valueMinor: 0n };

/** Gives and takes no points: the rules of a shop without a programme. */
export const noLoyalty: LoyaltyRules = {
  earnAmountPerPointMinor: 0n,
  minInvoiceToEarnMinor: 0n,
  redeemValuePerPointMinor: 0n,
  minInvoiceToRedeemMinor: 0n,
  maxRedeemPct: 0,
  expiryDays: 0,
};

/** What points are worth on a document: those that were on it what they were worth then, more of them by today's rules. */
function worthMinor(rules: LoyaltyRules, pointsC: bigint, kept: KeptPoints): bigint {
  const old = smaller(pointsC, kept.pointsC);
  const oldMinor = old > 0n ? (kept.valueMinor * old) / kept.pointsC : 0n;
  return oldMinor + valueMinor(rules, pointsC - old);
}

/** The points for an amount, the other way round. */
function pointsWorth(rules: LoyaltyRules, amountMinor: bigint, kept: KeptPoints): bigint {
  const oldMinor = smaller(amountMinor, kept.valueMinor);
  const old = kept.valueMinor > 0n ? (kept.pointsC * oldMinor) / kept.valueMinor : 0n;
  const { redeemValuePerPointMinor: perPoint } = rules;
  return old + (perPoint > 0n ? ((amountMinor - oldMinor) * 100n) / perPoint : 0n);
}

/** Of what a bill earned, the part that goes back once this much of its amount has come back. */
const earnedBack = (earnedC: bigint, paidMinor: bigint, returnedMinor: bigint): bigint =>
  returnedMinor >= paidMinor ? earnedC : (earnedC * returnedMinor) / paidMinor;

function expiresOn(rules: LoyaltyRules, earnedOn: string): string | null {
  if (rules.expiryDays <= 0) return null;
  const day = new Date(`${earnedOn}T00:00:00Z`);
  day.setUTCDate(day.getUTCDate() + rules.expiryDays);
  return day.toISOString().slice(0, 10);
}

interface Lot {
  readonly row: number;
  readonly expiresOn: string | null;
  left: bigint;
}

function soonerExpiry(a: Lot, b: Lot): number {
  if (a.expiresOn === b.expiresOn) return a.row - b.row;
  if (a.expiresOn === null) return 1;
  return b.expiresOn === null ? -1 : compareText(a.expiresOn, b.expiresOn);
}

/** What a party can use on a day, when the points that expire first are used first. */
function available(entries: readonly LoyaltyEntry[], date: string): LoyaltyBalance {
  const past = entries
    .map((entry, row) => ({ ...entry, row }))
    .filter((entry) => entry.date <= date)
    .sort((a, b) => compareText(a.date, b.date) || a.row - b.row);

  // Kept in order of expiry, so that a use only ever looks at the front.
  const lots: Lot[] = [];
  const expiredByRow = entries.map(() => 0n);
  let debt = 0n;

  const insert = (lot: Lot) => {
    let at = lots.length;
    for (let before = lots[at - 1]; before && soonerExpiry(lot, before) < 0; before = lots[at - 1]) at--;
    lots.splice(at, 0, lot);
  };
  const expire = (today: string) => {
    for (let first = lots[0]; first?.expiresOn && first.expiresOn <= today; first = lots[0]) {
      expiredByRow[first.row] = first.left;
      lots.shift();
    }
  };

  for (const entry of past) {
    if (entry.pointsC > 0n) {
      const repaid = smaller(debt, entry.pointsC);
      debt -= repaid;
      const lot = { row: entry.row, expiresOn: entry.expiresOn, left: entry.pointsC - repaid };
      if (lot.left > 0n) insert(lot);
      continue;
    }
    expire(entry.date);
    let needed = -entry.pointsC;
    for (let first = lots[0]; first && needed > 0n; first = lots[0]) {
      const used = smaller(needed, first.left);
      first.left -= used;
      needed -= used;
      if (first.left === 0n) lots.shift();
    }
    debt += needed;
  }
  expire(date);

  return {
    availableC: lots.reduce((sum, lot) => sum + lot.left, -debt),
    expiredC: expiredByRow.reduce((sum, points) => sum + points, 0n),
    expiredByRow,
  };
}

/** No entry is later. */
const lastDay = '9999-12-31';

/**
 * What a bill of a day can use. Entered late, it leaves those points alone that later bills have used: they would be spent
 * twice.
 */
function spendable(entries: readonly LoyaltyEntry[], date: string): bigint {
  const lackingWith = (usedC: bigint) => {
    const used = { date, pointsC: -usedC, expiresOn: null };
    return -smaller(available([...entries, used], lastDay).availableC, 0n);
  };
  const lacking = lackingWith(0n);
  let pointsC = available(entries, date).availableC;
  // What expires in between covers a part, so that one step may not be enough.
  for (let more = 1n; pointsC > 0n && more > 0n; pointsC -= more) more = lackingWith(pointsC) - lacking;
  return pointsC;
}

/** 150 is "1.5". */
export function pointsText(pointsC: bigint): string {
  const size = pointsC < 0n ? -pointsC : pointsC;
  const fraction = String(size % 100n)
    .padStart(2, '0')
    .replace(/0+$/, '');
  return `${pointsC < 0n ? '-' : ''}${size / 100n}${fraction && `.${fraction}`}`;
}

/** Null for anything but plain digits with at most two decimals. */
export function parsePoints(text: string): bigint | null {
  const parts = /^(\d+)(?:\.(\d{1,2}))?$/.exec(text.trim());
  return parts && BigInt(`${parts[1]}${(parts[2] ?? '').padEnd(2, '0')}`);
}

export const Loyalty = {
  pointsEarned,
  maxRedeemable,
  valueMinor,
  worthMinor,
  pointsWorth,
  earnedBack,
  expiresOn,
  available,
  spendable,
} as const;
