/*
 * Connects the account forms to the session and the REST service. In each form, `submit` validates
 * the values first and ends there if they are invalid. Otherwise it sends them through `run` of
 * `useSubmission`, which also supplies `busy` and `error`. Signing in and signing up go through
 * the session, while the two steps of a password reset call the API and note their success in
 * local state.
 */
import { useRef, useState } from 'react';
import { ApiError } from '../api/errors';
import type { AccountType } from '../api/records';
import { useApi, useSession } from '../app/accessors';
import type { PlainMessageId } from '../messages/useT';
import type { IconName } from '../theme/icons';
import { forgotPasswordRules, resetPasswordRules, signInRules, signUpRules } from './accountRules';
import { useSchemaForm } from './schemaForm';
import { useSubmission } from './submission';

interface AccountTypeOption {
  readonly value: AccountType;
  readonly label: PlainMessageId;
  readonly icon: IconName;
}

const accountTypes: readonly AccountTypeOption[] = [
  { value: 'seller', label: 'accountTypeSeller', icon: 'building' },
  { value: 'ca', label: 'accountTypeCa', icon: 'user' },
];

export function useSignInForm(email = '') {
  const signIn = useSession((session) => session.signIn);
  const form = useSchemaForm(signInRules, { email, password: '' });
  const { busy, error, run } = useSubmission();
  return {
    form,
    busy,
    error,
    async submit() {
      const credentials = form.validate();
      if (credentials) await run(() => signIn(credentials));
    },
  };
}

const isTaken = (error: unknown) => error instanceof ApiError && error.code === 'EMAIL_TAKEN';

export function useSignUpForm() {
  const signUp = useSession((session) => session.signUp);
  const signIn = useSession((session) => session.signIn);
  // The last email whose sign-up failed with something other than EMAIL_TAKEN, so that its account
  // may exist after all. A ref is enough, since nothing on the page depends on it.
  const triedEmail = useRef<string | null>(null);
  const form = useSchemaForm(signUpRules, { name: '', email: '', password: '', accountType: 'seller' });
  const { busy, error, run } = useSubmission();
  return {
    form,
    busy,
    error,
    accountTypes,
    async submit() {
      const account = form.validate();
      if (!account) return;
      await run(async () => {
        // Must be read before the attempt, because a failure of this same attempt sets
        // `triedEmail`.
        const isRepeated = triedEmail.current === account.email;
        try {
          await signUp(account);
        } catch (error) {
          if (!isTaken(error)) triedEmail.current = account.email;
          // EMAIL_TAKEN on a first attempt is simply shown. Only if an earlier attempt with the
          // same email failed in another way does the code go on to sign in.
          if (!isTaken(error) || !isRepeated) throw error;
          // Signs in to the existing account: the first attempt has probably created it, although the service's answer
          // was lost.
          await signIn(account).catch((failure) => {
            // If the service refuses the sign-in, the user is told that the email is taken. Other
            // failures are passed on as they are.
            throw failure instanceof ApiError ? error : failure;
          });
        }
      });
    },
  };
}

export function useForgotPasswordForm(startWith = '') {
  const api = useApi();
  const form = useSchemaForm(forgotPasswordRules, { email: startWith });
  const { busy, error, run } = useSubmission();
  const [sent, setSent] = useState<string | null>(null);
  return {
    form,
    busy,
    error,
    /** The email address for which a code was requested. Null before that. */
    sent,
    again: () => setSent(null),
    async submit() {
      const values = form.validate();
      if (!values) return;
      await run(async () => {
        await api.forgotPassword(values.email);
        // Not reached if the request fails, so `sent` then stays null.
        setSent(values.email);
      });
    },
  };
}

export function useResetPasswordForm(email: string) {
  const api = useApi();
  const form = useSchemaForm(resetPasswordRules, { code: '', password: '', confirm: '' });
  const { busy, error, run } = useSubmission();
  const [done, setDone] = useState(false);
  return {
    form,
    busy,
    error,
    done,
    async submit() {
      const values = form.validate();
      if (!values) return;
      await run(async () => {
        await api.resetPassword({ email, code: values.code, password: values.password });
        setDone(true);
      });
    },
  };
}
