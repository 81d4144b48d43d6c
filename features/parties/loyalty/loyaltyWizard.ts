/*
 * Converts the loyalty rules between stored settings and the text fields of the setup form, and
 * works out sample bills from them. `wizardFromSettings` fills the form, and `checkLoyaltyWizard`
 * reads it back into errors, rules and settings in one pass. The rules feed the examples while the
 * user is still typing, so they exist even when fields are wrong. The settings are built then too,
 * so a caller must see that there are no errors before it writes them.
 */
import type { PlainMessageId } from '@/core/messages/useT';
import { Loyalty, type LoyaltyRules, pointsText } from '@/domain/parties/loyalty';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { paiseText, toPaise } from '../../shared/values/paiseText';
import { rupees } from '../balanceView';
import { loyaltyKeys, loyaltyRules } from './loyaltyRules';

/** The rules in the setup form, as the user typed them. Amounts are in rupees. */
export interface LoyaltyWizardValues {
  /**
   * The bill amount that earns one point. It must be above 0.
   */
  readonly earnAmount: string;
  readonly minEarn: string;
  /**
   * Kept apart from `expiryDays`, so switching expiry off does not clear the days that were typed.
   */
  readonly expiryOn: boolean;
  /**
   * A whole number from 1 to 3650, checked only while `expiryOn` is true.
   */
  readonly expiryDays: string;
  readonly redeemValue: string;
  /**
   * A whole number from 0 to 100. Blank is stored as 0.
   */
  readonly maxPct: string;
  readonly minRedeem: string;
}

export type LoyaltyField = keyof LoyaltyWizardValues;
export type LoyaltyStep = 1 | 2;

/**
 * A field must be listed here for `stepErrors` to find its error; otherwise its error would belong
 * to no step.
 */
export const loyaltyStepFields: Readonly<Record<LoyaltyStep, readonly LoyaltyField[]>> = {
  1: ['earnAmount', 'minEarn', 'expiryOn', 'expiryDays'],
  2: ['redeemValue', 'maxPct', 'minRedeem'],
};

interface LoyaltyWizardCheck {
  /**
   * Holds only the fields with an error, so an empty object means that the form can be saved.
   */
  readonly errors: Readonly<Partial<Record<LoyaltyField, PlainMessageId>>>;
  /** The rules as typed so far, for the examples in the form. An unreadable field counts as 0. */
  readonly rules: LoyaltyRules;
  /** The settings that a save writes. They also switch the programme on. */
  readonly settings: SettingValues;
}

/** Ten years. */
const MAX_EXPIRY_DAYS = 3650;

/**
 * Shows 0 as an empty field, which `checkLoyaltyWizard` reads back as 0 for `maxPct`.
 */
const countText = (count: number) => (count > 0 ? String(count) : '');

export function wizardFromSettings(settings: SettingValues): LoyaltyWizardValues {
  const rules = loyaltyRules(settings);
  return {
    earnAmount: paiseText(rules.earnAmountPerPointMinor),
    minEarn: paiseText(rules.minInvoiceToEarnMinor),
    expiryOn: rules.expiryDays > 0,
    expiryDays: countText(rules.expiryDays),
    redeemValue: paiseText(rules.redeemValuePerPointMinor),
    maxPct: countText(rules.maxRedeemPct),
    minRedeem: paiseText(rules.minInvoiceToRedeemMinor),
  };
}

/**
 * The value is usable even when there is an error, so the examples can always be calculated.
 */
interface Reading<Value> {
  readonly value: Value;
  readonly error?: PlainMessageId;
}

/**
 * An empty field is no error but a minimum of 0. Negative or invalid text also gives 0n, so '-5'
 * never reaches the rules as a negative amount.
 */
function readMinimum(text: string): Reading<bigint> {
  const paise = toPaise(text) ?? 0n;
  if (paise === 'invalid') return { value: 0n, error: 'err_numberInvalid' };
  return paise < 0n ? { value: 0n, error: 'err_numberNegative' } : { value: paise };
}

function readRate(text: string): Reading<bigint> {
  const reading = readMinimum(text);
  // The spread comes last so that a more exact error wins: '-1' keeps `err_numberNegative`, while
  // '0' has no error of its own and gets `loyalty_amountRequired`.
  return reading.value === 0n ? { error: 'loyalty_amountRequired', ...reading } : reading;
}

/**
 * Expects trimmed text. A number outside the range keeps its value beside the error: '101' gives
 * 101, whereas '1.5' gives 0.
 */
function readCount(text: string, min: number, max: number, outside: PlainMessageId): Reading<number> {
  if (!/^\d{1,5}$/.test(text)) return { value: 0, error: text === '' ? 'err_fieldRequired' : 'err_numberInvalid' };
  const value = Number(text);
  return value < min || value > max ? { value, error: outside } : { value };
}

export function checkLoyaltyWizard(values: LoyaltyWizardValues): LoyaltyWizardCheck {
  const noExpiry: Reading<number> = { value: 0 };
  // The keys must be names of form fields, because they become the keys of `errors`. With expiry
  // off, the days are not read at all, so leftover text there can't block a save.
  const read = {
    earnAmount: readRate(values.earnAmount),
    minEarn: readMinimum(values.minEarn),
    expiryDays: values.expiryOn
      ? readCount(values.expiryDays.trim(), 1, MAX_EXPIRY_DAYS, 'loyalty_daysRange')
      : noExpiry,
    redeemValue: readRate(values.redeemValue),
    maxPct: readCount(values.maxPct.trim() || '0', 0, 100, 'loyalty_pctRange'),
    minRedeem: readMinimum(values.minRedeem),
  };
  return {
    errors: Object.fromEntries(Object.entries(read).flatMap(([field, { error }]) => (error ? [[field, error]] : []))),
    rules: {
      earnAmountPerPointMinor: read.earnAmount.value,
      minInvoiceToEarnMinor: read.minEarn.value,
      expiryDays: read.expiryDays.value,
      redeemValuePerPointMinor: read.redeemValue.value,
      maxRedeemPct: read.maxPct.value,
      minInvoiceToRedeemMinor: read.minRedeem.value,
    },
    settings: {
      [loyaltyKeys.enabled]: true,
      [loyaltyKeys.earn]: Number(read.earnAmount.value),
      [loyaltyKeys.minEarn]: Number(read.minEarn.value),
      [loyaltyKeys.expiry]: read.expiryDays.value,
      [loyaltyKeys.redeem]: Number(read.redeemValue.value),
      [loyaltyKeys.maxPct]: read.maxPct.value,
      [loyaltyKeys.minRedeem]: Number(read.minRedeem.value),
    },
  };
}

export const stepErrors = ({ errors }: LoyaltyWizardCheck, step: LoyaltyStep): LoyaltyField[] =>
  loyaltyStepFields[step].filter((field) => errors[field]);

/**
 * ₹1,000 in paise.
 */
const EXAMPLE_BILL_MINOR = 100_000n;

/** A large balance of points, so that only the rules limit how many points the example bill can use. */
const AMPLE_POINTS_C = 1_000_000_000n;

/**
 * Raises the bill to the minimum, because a smaller bill would earn or redeem nothing and make a
 * useless example.
 */
const exampleBill = (minimum: bigint) => (minimum > EXAMPLE_BILL_MINOR ? minimum : EXAMPLE_BILL_MINOR);

export function earnExample(rules: LoyaltyRules) {
  // A rate of 0 also stands for an empty or unreadable field, for which there is no example.
  if (rules.earnAmountPerPointMinor <= 0n) return null;
  const bill = exampleBill(rules.minInvoiceToEarnMinor);
  return { bill: rupees(bill), points: pointsText(Loyalty.pointsEarned(rules, bill)) };
}

export function redeemExample(rules: LoyaltyRules) {
  if (rules.redeemValuePerPointMinor <= 0n) return null;
  const bill = exampleBill(rules.minInvoiceToRedeemMinor);
  // The discount is worked out from these points, not from the percentage, so that both figures in
  // the example agree.
  const pointsC = Loyalty.maxRedeemable(rules, bill, AMPLE_POINTS_C);
  return { bill: rupees(bill), points: pointsText(pointsC), discount: rupees(Loyalty.valueMinor(rules, pointsC)) };
}
