/*
 * Shows the sign-up form, or a notice in its place when sign-up is closed. The form collects the
 * account type, name, email address and password through `useSignUpForm`, and the return key leads
 * from name to email to password and then submits. Both variants link to the sign-in page.
 */
import { useSignUpForm } from '@/core/forms/accountForms';
import { useSignupOpen } from '@/core/forms/serviceAnswers';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Button } from '@/ui/controls/Button';
import { Input } from '@/ui/fields/Input';
import { Screen } from '@/ui/page/Screen';
import { AccountTypes } from './AccountTypes';
import { emailInput } from './emailInput';
import { Footer } from './Footer';
import { FormField } from './FormField';
import { Logo } from './Logo';
import { Notice } from './Notice';
import { PasswordField } from './PasswordField';

/** Hides the form only if the service has said that sign-up is closed. While that is unknown, the user may try. */
export function SignUpScreen() {
  // The strict comparison tells a no from a missing answer: `!useSignupOpen()` would also hide the
  // form while the answer is unknown. If the answer becomes false later, the notice replaces the
  // form, even one that is partly filled in.
  return useSignupOpen() === false ? <SignUpClosed /> : <SignUpForm />;
}

function SignUpClosed() {
  const t = useT();
  return (
    <Screen
      narrow
      top={<Logo />}
      title={t('auth_createTitle')}
      footer={<Footer link={t('auth_backToSignIn')} href={paths.login} />}
    >
      <Notice text={t('auth_signupClosed')} />
    </Screen>
  );
}

/**
 * A component of its own, so that `useSignUpForm` runs only when the form is shown. React does not
 * allow a hook to be called behind a condition.
 */
function SignUpForm() {
  const t = useT();
  const { form, busy, error, submit, accountTypes } = useSignUpForm();
  // The password is typed only once here, unlike in `ResetCodeForm`, so the eye button is the way
  // to check it. Its hint uses the message `err_weakPassword`, so the user can read that before
  // making a mistake.
  return (
    <Screen
      narrow
      top={<Logo />}
      title={t('auth_createTitle')}
      error={error}
      footer={<Footer text={t('auth_haveAccount')} link={t('signIn')} href={paths.login} />}
    >
      <AccountTypes form={form} accountTypes={accountTypes} />
      <FormField form={form} name="name" label={t('name')}>
        {(input) => (
          <Input
            {...input}
            autoComplete="name"
            textContentType="name"
            autoCapitalize="words"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => form.focus('email')}
          />
        )}
      </FormField>
      <FormField form={form} name="email" label={t('email')}>
        {(input) => (
          <Input
            {...input}
            {...emailInput}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => form.focus('password')}
          />
        )}
      </FormField>
      <FormField form={form} name="password" label={t('password')} hint={t('err_weakPassword')}>
        {({ ref, onChangeText, ...input }) => (
          <PasswordField newPassword {...input} inputRef={ref} onChange={onChangeText} onSubmit={submit} />
        )}
      </FormField>
      <Button label={t('signUp')} icon="check" size="lg" busy={busy} onPress={submit} />
    </Screen>
  );
}
