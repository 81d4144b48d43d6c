import { useState } from 'react';
import { View } from 'react-native';
import { useNewCompanyForm } from '@/core/forms/newCompany';
import { stateName, stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { PickerField } from '@/ui/fields/PickerField';
import { Screen } from '@/ui/page/Screen';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FormField } from '../auth/FormField';
import { useStartAt } from '../root/useStartAt';
import { RadioTile } from '../shared/fields/RadioTile';
import { BackButton } from '../shared/page/BackButton';

const SAMPLE_GSTIN = '33AAAAA0000A1Z5';

const formStyles = themed(({ space }) => ({
  tiles: { gap: space[2] },
  gstin: { fontFamily: 'Menlo', letterSpacing: 1 },
}));

export function NewCompanyScreen() {
  const t = useT();
  const styles = useStyles(formStyles);
  const startAt = useStartAt();
  const [choosingState, chooseState] = useState(false);
  const { form, setGstin, states, registrations, busy, error, submit } = useNewCompanyForm(() =>
    startAt(paths.dashboard),
  );
  const { gstRegistration, stateCode } = form.values;
  const stateError = form.visibleError('stateCode');

  return (
    <Screen
      narrow
      top={<BackButton otherwise={paths.companies} />}
      title={t('newCompany')}
      subtitle={t('newCompany_subtitle')}
      error={error}
    >
      <FormField form={form} name="name" label={t('company')} help={t('newCompany_nameHelp')} required>
        {(input) => <Input {...input} autoFocus autoCapitalize="words" autoComplete="organization" />}
      </FormField>
      <FieldWithHelp label={t('gstRegistration')} hint={t('newCompany_regHelp')}>
        <View accessibilityRole="radiogroup" accessibilityLabel={t('gstRegistration')} style={styles.tiles}>
          {registrations.map(({ value, label }) => (
            <RadioTile
              key={value}
              label={t(label)}
              icon={value === gstRegistration ? 'check' : 'circle-dot'}
              chosen={value === gstRegistration}
              onPress={() => form.set('gstRegistration', value)}
            />
          ))}
        </View>
      </FieldWithHelp>
      {gstRegistration !== 'unregistered' && (
        <FormField form={form} name="gstin" label={t('gstin')} help={t('newCompany_gstinHelp')} required>
          {(input) => (
            <Input
              {...input}
              onChangeText={setGstin}
              autoCapitalize="characters"
              autoCorrect={false}
              placeholder={SAMPLE_GSTIN}
              returnKeyType="go"
              submitBehavior="submit"
              onSubmitEditing={submit}
              style={styles.gstin}
            />
          )}
        </FormField>
      )}
      <FieldWithHelp
        label={t('state')}
        help={t('newCompany_stateHelp')}
        error={stateError ? t(stateError) : undefined}
        // Without a GSTIN, the state may still be the default one, so the hint asks the user to check it.
        hint={gstRegistration === 'unregistered' ? t('newCompany_stateCheck') : undefined}
        required
      >
        <PickerField
          label={t('state')}
          value={`${stateCode} — ${stateName(stateCode, t) ?? ''}`}
          onPress={() => chooseState(true)}
        />
      </FieldWithHelp>
      <Button label={t('create')} icon="check" size="lg" busy={busy} onPress={submit} />
      <OptionSheet
        open={choosingState}
        title={t('state')}
        options={stateOptions(t, states)}
        value={stateCode}
        onPick={(code) => form.set('stateCode', code)}
        onClose={() => chooseState(false)}
      />
    </Screen>
  );
}
