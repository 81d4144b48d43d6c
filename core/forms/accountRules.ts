/*
 * Defines with valibot what each account form accepts. An error is given as a message id, not as a
 * finished text. Validation also cleans: names and emails come out trimmed, while passwords and
 * codes are taken exactly as typed.
 */
import * as v from 'valibot';
import type { PlainMessageId } from '../messages/useT';

export const requiredText = (message: PlainMessageId) => v.pipe(v.string(), v.trim(), v.nonEmpty(message));

/** Returns the id unchanged. The parameter's type makes a misspelt id a compile error. */
const messageId = (message: PlainMessageId) => message;

const email = v.pipe(requiredText('err_emailRequired'), v.email(messageId('err_emailInvalid')));

export const PASSWORD_MIN = 10;
export const PASSWORD_MAX = 128;

/**
 * Both bounds are inclusive and share one message: 9 or 129 characters fail, 10 and 128 pass.
 */
const newPassword = v.pipe(
  v.string(),
  v.minLength(PASSWORD_MIN, messageId('err_weakPassword')),
  v.maxLength(PASSWORD_MAX, messageId('err_weakPassword')),
);

export const signInRules = v.object({
  email,
  password: v.pipe(v.string(), v.nonEmpty(messageId('err_passwordRequired'))),
});

export const signUpRules = v.object({
  name: requiredText('err_nameRequired'),
  email,
  password: newPassword,
  accountType: v.picklist(['seller', 'ca']),
});

export const forgotPasswordRules = v.object({ email });

/**
 * The comparison concerns the whole object, so `forward` assigns its error to the `confirm` field.
 */
export const resetPasswordRules = v.pipe(
  v.object({
    code: v.pipe(v.string(), v.regex(/^[0-9]{6}$/, messageId('auth_codeInvalid'))),
    password: newPassword,
    confirm: v.string(),
  }),
  v.forward(
    v.check(({ password, confirm }) => password === confirm, messageId('err_passwordsDiffer')),
    ['confirm'],
  ),
);
