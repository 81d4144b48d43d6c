/*
 * Signs the user in with an email address and a password, and leads on to the password reset or to
 * sign-up. Both fields live in the form of `useSignInForm`, and the link for a forgotten password
 * reads the typed address from that same form.
 */
import { useRouter } from 'expo-router';
import { View } from 'react-native';
import { useSignInForm } from '@/core/forms/accountForms';
import { useSignupOpen } from '@/core/forms/serviceAnswers';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Button } from '@/ui/controls/Button';
import { Input } from '@/ui/fields/Input';
import { Screen } from '@/ui/page/Screen';
import { emailInput } from './emailInput';
import { Footer } from './Footer';
import { FormField } from './FormField';
import { Logo } from './Logo';
import { PasswordField } from './PasswordField';
import { TextLink } from './TextLink';

/** Opens "Forgot password" with the typed email address. */
function ForgotLink({ email }: { readonly email: string }) {
  const t = useT();
  // Used with `push`, which keeps the sign-in page underneath so that Back returns to it. The
  // links in `Footer` replace the page instead.
  const router = useRouter();
  // An address of spaces alone gives `{}`, so the next page gets no `email` parameter at all.
  const params = email.trim() ? { email: email.trim() } : {};
  return (
    <View style={{ alignItems: 'flex-end' }}>
      <TextLink
        label={t('auth_forgotPassword')}
        onPress={() => router.push({ pathname: paths.forgotPassword, params })}
      />
    </View>
  );
}

export function SignInScreen() {
  const t = useT();
  const { form, busy, error, submit } = useSignInForm();
  // May be unknown as well as true or false. Unknown counts as closed here, so the sign-up link
  // waits for a yes, while `SignUpScreen` shows its form in the meantime.
  const signupOpen = useSignupOpen();
  // `submitBehavior="submit"` keeps the email field from losing focus on return, so the keyboard
  // stays up while `form.focus` moves to the password.
  return (
    <Screen
      narrow
      top={<Logo />}
      title={t('auth_welcomeBack')}
      subtitle={t('auth_tagline')}
      error={error}
      footer={
        signupOpen ? (
          <Footer text={t('auth_noAccount')} link={t('signUp')} href={paths.signup} />
        ) : (
          <Footer text={t('auth_newHere')} />
        )
      }
    >
      <FormField form={form} name="email" label={t('email')}>
        {(input) => (
          <Input
            {...input}
            {...emailInput}
            autoFocus
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => form.focus('password')}
          />
        )}
      </FormField>
      <FormField form={form} name="password" label={t('password')}>
        {({ ref, onChangeText, ...input }) => (
          <PasswordField {...input} inputRef={ref} onChange={onChangeText} onSubmit={submit} />
        )}
      </FormField>
      <ForgotLink email={form.values.email} />
      <Button label={t('signIn')} icon="lock" size="lg" busy={busy} onPress={submit} />
    </Screen>
  );
}
