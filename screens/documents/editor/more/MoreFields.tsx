import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FormCard } from '../fields/FormCard';
import { ChargeFields } from './ChargeFields';
import { DiscountField, discountView, RoundOffFields, roundOffView } from './TotalFields';
import { CustomFields, customView, WordFields, wordsView } from './WordFields';

const moreStyles = themed(({ radius, space, target }) => ({
  // Negative margins, so that the whole heading of the card can be pressed.
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: target.primary,
    margin: -space[4],
    paddingHorizontal: space[4],
    borderRadius: radius.lg,
  },
}));

const holdsError = ({ error, charges }: DocumentEditor) =>
  Boolean(error('poDate') || error('docDiscount') || error('roundOff')) ||
  charges.some((charge) => charge.amountError || charge.sacError);

/**
 * A folded section with fields that most bills don't need. It opens when a save is refused because of the PO date, the
 * discount, the round-off or a charge.
 */
export function MoreFields({ e }: { readonly e: DocumentEditor }) {
  const styles = useStyles(moreStyles);
  const t = useT();
  const [open, setOpen] = useState(false);
  const [attempts, setAttempts] = useState(e.attempts);
  if (attempts !== e.attempts) {
    setAttempts(e.attempts);
    if (holdsError(e)) setOpen(true);
  }
  // If the form opened with a discount, the discount field stays visible while the user clears it to type another.
  const [hadDiscount] = useState(e.state.docDiscount !== '');
  const showsDiscount =
    e.show.docDiscount || hadDiscount || e.state.docDiscount !== '' || e.state.docDiscountPct !== '';
  return (
    <FormCard>
      <Touchable
        accessibilityRole="button"
        accessibilityState={{ expanded: open }}
        onPress={() => setOpen(!open)}
        style={styles.toggle}
      >
        <Text variant="heading">{t('sales_moreFields')}</Text>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} />
      </Touchable>
      {open && (
        <>
          <WordFields {...wordsView(e)} />
          {showsDiscount && <DiscountField {...discountView(e)} />}
          <ChargeFields e={e} />
          <RoundOffFields {...roundOffView(e)} />
        </>
      )}
      <CustomFields {...customView(e)} requiredOnly={!open} />
    </FormCard>
  );
}
