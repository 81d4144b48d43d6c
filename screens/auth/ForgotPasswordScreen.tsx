/*
 * Runs the password reset as two steps on one page. The form hook holds the step: while `sent` is
 * null, the email form shows, and once it holds an address, the code form takes over with that
 * address and with `again` as the way back.
 */
import { useForgotPasswordForm } from '@/core/forms/accountForms';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useRouteParams } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Input } from '@/ui/fields/Input';
import { Screen } from '@/ui/page/Screen';
import { emailInput } from './emailInput';
import { Footer } from './Footer';
import { FormField } from './FormField';
import { Logo } from './Logo';
import { ResetCodeForm } from './ResetCodeForm';

/** Asks for the email address first, then for the code that was sent to it. */
export function ForgotPasswordScreen() {
  const t = useT();
  // The sign-in page passes the typed address as a route parameter. Without one, the field starts
  // empty.
  const { email = '' } = useRouteParams();
  const { form, busy, error, submit, sent, again } = useForgotPasswordForm(email);
  // Stands after the hooks, because React needs the same hooks in the same order on each render.
  if (sent !== null) return <ResetCodeForm email={sent} again={again} />;
  return (
    <Screen
      narrow
      top={<Logo />}
      title={t('auth_forgotTitle')}
      subtitle={t('auth_forgotHelp')}
      error={error}
      footer={<Footer link={t('auth_backToSignIn')} href={paths.login} />}
    >
      <FormField form={form} name="email" label={t('email')}>
        {(input) => (
          <Input
            {...input}
            {...emailInput}
            autoFocus
            returnKeyType="send"
            submitBehavior="submit"
            onSubmitEditing={submit}
          />
        )}
      </FormField>
      <Button label={t('auth_sendCode')} icon="check" size="lg" busy={busy} onPress={submit} />
    </Screen>
  );
}
