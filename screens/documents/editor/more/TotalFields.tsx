import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { SideBySide } from '@/ui/page/SideBySide';
import { Text } from '@/ui/text/Text';
import { signedInput, TextField } from '../fields/TextField';
import { useTypedText } from '../fields/useTypedText';

export function discountView({ state, summary, setDocDiscount, error, agreed }: DocumentEditor) {
  const byPct = state.docDiscountEntry === 'pct';
  return {
    setDocDiscount,
    pct: byPct ? state.docDiscountPct : (summary?.docDiscount?.pct ?? ''),
    amount: byPct ? (summary?.docDiscount?.amount ?? '') : state.docDiscount,
    error: error('docDiscount'),
    stays: agreed.why,
  };
}

/** The discount on the whole bill, as a percentage or an amount. Typing into one text box updates the other. */
export const DiscountField = memo(function DiscountField({
  setDocDiscount,
  error,
  stays,
  ...shown
}: ReturnType<typeof discountView>) {
  const t = useT();
  const pct = useTypedText(shown.pct, (value) => setDocDiscount('pct', value));
  const amount = useTypedText(shown.amount, (value) => setDocDiscount('amount', value));
  return (
    <FieldWithHelp
      label={t('sales_docDiscount')}
      help={t('helpSale_docDiscount')}
      error={error ? t(error) : undefined}
      hint={stays ? t(stays) : undefined}
    >
      <SideBySide>
        <NumberInput
          accessibilityLabel={t('sales_docDiscountPct')}
          placeholder="0"
          right={<Text variant="muted">%</Text>}
          invalid={Boolean(error)}
          editable={!stays}
          {...pct}
        />
        <MoneyInput placeholder="0.00" invalid={Boolean(error)} editable={!stays} {...amount} />
      </SideBySide>
    </FieldWithHelp>
  );
});

export const roundOffView = ({
  state,
  summary,
  dispatch,
  roundOffBox,
  error,
  show,
  agreed,
  lineViews,
}: DocumentEditor) => ({
  dispatch,
  // Whether the hint for the round-off amount also suggests a discount on an item: unlike rounding, it lowers the tax.
  // False if no line has tax, or if items can't be given a discount.
  taxed: show.discount && !agreed.why && lineViews.some(({ hasTax }) => hasTax),
  on: state.roundOff,
  amount: summary?.roundOff?.text ?? '',
  box: roundOffBox,
  error: error('roundOff'),
});

export const RoundOffFields = memo(function RoundOffFields({
  dispatch,
  taxed,
  on,
  amount,
  box,
  error,
}: ReturnType<typeof roundOffView>) {
  const t = useT();
  const typed = useTypedText(box.value, box.set);
  return (
    <>
      <SwitchRow
        label={`${t('sales_roundOff')} ${amount}`.trim()}
        value={on}
        onChange={(next) => dispatch({ type: 'setRoundOff', on: next })}
      />
      {on && (
        <TextField
          as={MoneyInput}
          label="sales_roundOffAmount"
          help="helpSale_roundOffAmount"
          hint={t(taxed ? 'sales_roundOffTaxed' : 'sales_roundOffMinus')}
          error={error}
          {...signedInput}
          {...typed}
        />
      )}
    </>
  );
});
