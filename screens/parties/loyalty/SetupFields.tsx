/*
 * Provides the fields for the two steps of the loyalty setup. A table gives each typed field its
 * label, help and kind, and `RuleField` combines an entry with the value and error from the setup
 * model. `RewardFields` and `RedeemFields` only choose the order, the units beside the inputs and
 * the examples. Nothing is stored here: each change goes to `setup.set`.
 */
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { LoyaltyField } from '@/features/parties/loyalty/loyaltyWizard';
import type { LoyaltySetup } from '@/features/parties/loyalty/useLoyaltySetup';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import type { InputProps } from '@/ui/fields/Input';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Section } from '@/ui/page/Section';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';

/**
 * `expiryOn` is left out because it is on or off, not typed; `RewardFields` shows it as a switch.
 */
type TypedField = Exclude<LoyaltyField, 'expiryOn'>;

/**
 * `required` affects only how the field is labelled. Whether a value is accepted comes from
 * `setup.error`.
 */
interface Rule {
  readonly label: PlainMessageId;
  readonly help: PlainMessageId;
  readonly required?: boolean;
  /** Whether the value is a whole number. Otherwise it is an amount. */
  readonly whole?: boolean;
}

/**
 * The `Record` type makes the compiler demand an entry here for each new typed field.
 */
const rules: Readonly<Record<TypedField, Rule>> = {
  earnAmount: { label: 'setting_loyalty_earn_amount_per_point', help: 'loyalty_helpEarn', required: true },
  minEarn: { label: 'setting_loyalty_min_invoice_to_earn', help: 'loyalty_helpMinEarn' },
  expiryDays: { label: 'setting_loyalty_expiry_days', help: 'loyalty_helpExpiry', required: true, whole: true },
  redeemValue: { label: 'setting_loyalty_redeem_value_per_point', help: 'loyalty_helpRedeem', required: true },
  maxPct: { label: 'setting_loyalty_max_redeem_pct', help: 'loyalty_helpMaxPct', whole: true },
  minRedeem: { label: 'setting_loyalty_min_invoice_to_redeem', help: 'loyalty_helpMinRedeem' },
};

interface WithSetup {
  readonly setup: LoyaltySetup;
}

/**
 * Renders one rule from the table. Further input props, such as a unit to the left or right, go
 * straight to the input.
 */
function RuleField({ setup, field, ...own }: WithSetup & InputProps & { readonly field: TypedField }) {
  const t = useT();
  const { label, help, required, whole } = rules[field];
  const error = setup.error(field);
  // `own` is spread last, so a caller's props win over those set here. The whole object also comes
  // after the defaults at the input: an amount shows the placeholder "0.00" unless the caller
  // gives another.
  const input = {
    value: setup.values[field],
    invalid: error !== null,
    // Passes on the text as typed, without turning it into a number.
    onChangeText: (text: string) => setup.set(field, text),
    ...own,
  };
  return (
    <FieldWithHelp label={t(label)} help={t(help)} required={required} error={error ? t(error) : undefined}>
      {whole ? <NumberInput inputMode="numeric" {...input} /> : <MoneyInput placeholder="0.00" {...input} />}
    </FieldWithHelp>
  );
}

/**
 * First step: the amount that earns one point, the smallest bill that earns, and expiry. The field
 * for the days is mounted only while expiry is on; its value lives in the setup model, not in the
 * field.
 */
export function RewardFields({ setup }: WithSetup) {
  const t = useT();
  // The example is ready-made parameters for the message. While the model has none, the note is
  // left out.
  const { earnExample, values } = setup;
  return (
    <Section title={t('loyalty_stepReward')}>
      <RuleField setup={setup} field="earnAmount" right={<Text variant="muted">{`= ${t('loyalty_onePoint')}`}</Text>} />
      {earnExample && (
        <Note icon="info" tone="info">
          {t('loyalty_earnExample', earnExample)}
        </Note>
      )}
      <RuleField setup={setup} field="minEarn" />
      <SwitchRow label={t('loyalty_setExpiry')} value={values.expiryOn} onChange={(on) => setup.set('expiryOn', on)} />
      {values.expiryOn && <RuleField setup={setup} field="expiryDays" />}
    </Section>
  );
}

/**
 * Second step: what one point is worth, and the limits on redeeming. The placeholder "100" is only
 * a hint in the empty percentage field and does not set a value.
 */
export function RedeemFields({ setup }: WithSetup) {
  const t = useT();
  const { redeemExample } = setup;
  return (
    <Section title={t('loyalty_stepRedeem')}>
      <RuleField
        setup={setup}
        field="redeemValue"
        left={<Text variant="muted">{`${t('loyalty_onePoint')} = ₹`}</Text>}
      />
      <RuleField setup={setup} field="maxPct" placeholder="100" right={<Text variant="muted">%</Text>} />
      <RuleField setup={setup} field="minRedeem" />
      {redeemExample && (
        <Note icon="info" tone="info">
          {t('loyalty_redeemExample', redeemExample)}
        </Note>
      )}
    </Section>
  );
}
