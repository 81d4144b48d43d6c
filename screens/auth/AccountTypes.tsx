/*
 * Draws the account types of the sign-up form as a group of radio tiles, side by side at normal
 * text size and stacked when the text is large. The chosen tile is worked out from the form's
 * `accountType`, and a press writes to that value, so no second copy of the choice is kept here.
 */
import { View } from 'react-native';
import type { useSignUpForm } from '@/core/forms/accountForms';
import { useT } from '@/core/messages/useT';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useLargeText } from '@/ui/theme/useTextScale';
import { RadioTile } from '../shared/fields/RadioTile';

/**
 * `share` gives the tiles equal widths in a row. It is left out in a column, where flex would act
 * on the height.
 */
const typeStyles = themed(({ space, target }) => ({
  tiles: { flexDirection: 'row', gap: space[3] },
  below: { flexDirection: 'column' },
  tile: { minHeight: target.primary },
  share: { flex: 1 },
}));

/** The field "I am a", with the account types as tiles. */
export function AccountTypes({ form, accountTypes }: Pick<ReturnType<typeof useSignUpForm>, 'form' | 'accountTypes'>) {
  const t = useT();
  const styles = useStyles(typeStyles);
  const large = useLargeText();
  return (
    <FieldWithHelp label={t('auth_iAm')}>
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel={t('auth_iAm')}
        style={[styles.tiles, large && styles.below]}
      >
        {accountTypes.map(({ value, label, icon }) => (
          <RadioTile
            key={value}
            label={t(label)}
            icon={icon}
            chosen={value === form.values.accountType}
            onPress={() => form.set('accountType', value)}
            style={[styles.tile, !large && styles.share]}
          />
        ))}
      </View>
    </FieldWithHelp>
  );
}
