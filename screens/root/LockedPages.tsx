/*
 * Lets the user of a locked session sign in again without leaving the open pages. The session
 * state alone opens and closes the dialog, and its email goes down to the form, which asks only
 * for the password. Signing out is the other way out.
 */
import { useSession } from '@/core/app/accessors';
import { useSignInForm } from '@/core/forms/accountForms';
import { useT } from '@/core/messages/useT';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Screen } from '@/ui/page/Screen';
import { Dialog } from '@/ui/sheets/Dialog';
import { FormField } from '../auth/FormField';
import { Logo } from '../auth/Logo';
import { PasswordField } from '../auth/PasswordField';

function SignInAgain({ email }: { readonly email: string }) {
  const t = useT();
  const { form, busy, error, submit } = useSignInForm(email);
  // Has its own busy flag, so signing out does not make the sign-in button look busy.
  const signingOut = useAction(useSession(({ signOut }) => signOut));
  return (
    <Screen narrow top={<Logo />} title={t('locked_title')} subtitle={t('locked_body', { email })} error={error}>
      <FormField form={form} name="password" label={t('password')}>
        {({ ref, onChangeText, ...input }) => (
          <PasswordField {...input} autoFocus inputRef={ref} onChange={onChangeText} onSubmit={submit} />
        )}
      </FormField>
      <Button label={t('signIn')} icon="lock" size="lg" busy={busy} onPress={submit} />
      <Button label={t('logout')} variant="ghost" busy={signingOut.busy} onPress={() => void signingOut.run()} />
    </Screen>
  );
}

/**
 * Requests to close the dialog have no effect. It goes away only when the selector in
 * `LockedPages` yields null, that is, when the session is no longer locked or has no user.
 */
const ignoreClose = () => {};

/**
 * Covers all pages with a sign-in form when the session has ended while a form had unsaved changes. Only the same user
 * can sign in here, and then continue with the form.
 */
export function LockedPages() {
  const t = useT();
  const email = useSession(({ locked, me }) => (locked && me ? me.user.email : null));
  return (
    email !== null && (
      <Dialog title={t('locked_title')} onClose={ignoreClose}>
        <SignInAgain email={email} />
      </Dialog>
    )
  );
}
