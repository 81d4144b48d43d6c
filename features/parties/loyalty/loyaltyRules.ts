/*
 * Links the loyalty settings to the rules that the points calculations use. The setup form reads
 * through `loyaltyRules` and writes under `loyaltyKeys`, so a new rule must be added to both.
 */
import type { LoyaltyRules } from '@/domain/parties/loyalty';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';

/** The keys of the loyalty programme's settings. */
export const loyaltyKeys = {
  enabled: 'loyalty.enabled',
  earn: 'loyalty.earn_amount_per_point',
  minEarn: 'loyalty.min_invoice_to_earn',
  expiry: 'loyalty.expiry_days',
  redeem: 'loyalty.redeem_value_per_point',
  maxPct: 'loyalty.max_redeem_pct',
  minRedeem: 'loyalty.min_invoice_to_redeem',
} as const;

/** The stored rules, even if the programme is switched off. */
export function loyaltyRules(settings: SettingValues): LoyaltyRules {
  // `enabled` is left out, so callers must check for themselves whether the programme is on.
  // Amounts are in paise, and an `expiryDays` of 0 means that points don't expire.
  return {
    earnAmountPerPointMinor: SettingsRegistry.moneyValue(settings, loyaltyKeys.earn),
    minInvoiceToEarnMinor: SettingsRegistry.moneyValue(settings, loyaltyKeys.minEarn),
    expiryDays: SettingsRegistry.intValue(settings, loyaltyKeys.expiry),
    redeemValuePerPointMinor: SettingsRegistry.moneyValue(settings, loyaltyKeys.redeem),
    maxRedeemPct: SettingsRegistry.intValue(settings, loyaltyKeys.maxPct),
    minInvoiceToRedeemMinor: SettingsRegistry.moneyValue(settings, loyaltyKeys.minRedeem),
  };
}
