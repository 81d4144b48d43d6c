/*
 * Collects the emailed code and a new password typed twice, and submits them for the given
 * address. The return key leads from the code to the password to the confirmation, and submits
 * from there. Once `done` is set, a success notice replaces the form, and only the footer link
 * leads on.
 */
import { useResetPasswordForm } from '@/core/forms/accountForms';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Button } from '@/ui/controls/Button';
import { Input } from '@/ui/fields/Input';
import { Screen } from '@/ui/page/Screen';
import { Footer } from './Footer';
import { FormField } from './FormField';
import { Logo } from './Logo';
import { Notice } from './Notice';
import { PasswordField } from './PasswordField';

/**
 * Limits the digits that are kept, after the separators are gone: `12-34 56 789` becomes
 * `123456789` and then `123456`. Cutting first would leave `12-34 ` and so only four digits.
 */
const CODE_LENGTH = 6;

/** Keeps only the digits: a code that is pasted from the email may contain spaces or dashes. */
const codeIn = (text: string) => text.replace(/[^0-9]/g, '').slice(0, CODE_LENGTH);

interface ResetCodeFormProps {
  /** The address that the code was sent to. */
  readonly email: string;
  /** Returns to the page that sends a code. */
  readonly again: () => void;
}

export function ResetCodeForm({ email, again }: ResetCodeFormProps) {
  const t = useT();
  const { form, busy, error, submit, done } = useResetPasswordForm(email);
  // Shared by both results below, so the logo, title and footer stay the same when the notice
  // replaces the form.
  const frame = {
    narrow: true,
    top: <Logo />,
    title: t('auth_resetTitle'),
    footer: <Footer link={t('auth_backToSignIn')} href={paths.login} />,
  };

  if (done) {
    return (
      <Screen {...frame}>
        <Notice done text={t('auth_resetDone')} />
      </Screen>
    );
  }
  // In the code field, `onChangeText` must follow `{...input}` to override the handler from
  // `FormField`, or the separators would reach the form. No length limit is passed to the input,
  // since it could cut a pasted code before it is cleaned up. The password fields take `ref` and
  // `onChangeText` out, because `PasswordField` has other names for them.
  return (
    <Screen {...frame} subtitle={t('auth_codeSent', { email })} error={error}>
      <FormField form={form} name="code" label={t('auth_code')} hint={t('auth_noMail', { what: 'code' })}>
        {(input) => (
          <Input
            {...input}
            onChangeText={(text) => form.set('code', codeIn(text))}
            autoFocus
            inputMode="numeric"
            autoComplete="one-time-code"
            textContentType="oneTimeCode"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => form.focus('password')}
          />
        )}
      </FormField>
      <FormField form={form} name="password" label={t('auth_newPassword')}>
        {({ ref, onChangeText, ...input }) => (
          <PasswordField
            newPassword
            {...input}
            inputRef={ref}
            onChange={onChangeText}
            onSubmit={() => form.focus('confirm')}
          />
        )}
      </FormField>
      <FormField form={form} name="confirm" label={t('auth_confirmPassword')}>
        {({ ref, onChangeText, ...input }) => (
          <PasswordField newPassword {...input} inputRef={ref} onChange={onChangeText} onSubmit={submit} />
        )}
      </FormField>
      <Button label={t('auth_setPassword')} icon="check" size="lg" busy={busy} onPress={submit} />
      <Button label={t('auth_sendAgain')} variant="ghost" onPress={again} />
    </Screen>
  );
}
