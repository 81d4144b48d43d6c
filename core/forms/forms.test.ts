// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { usePrefs } from '../app/accessors';
import { CoreProvider } from '../app/context';
import '../messages/messages';
import { fakeService, reply, type SentCall, testPlatform } from '../testing';
import { useForgotPasswordForm, useSignInForm, useSignUpForm } from './accountForms';
import { resetPasswordRules, signInRules, signUpRules } from './accountRules';
import { newCompanyRules, useNewCompanyForm } from './newCompany';
import { formErrors } from './schemaForm';

// Unmounts the hooks that a test has rendered, so that none of them is still active in the next
// test.
afterEach(cleanup);

type Answers = Parameters<typeof fakeService>[0];

/**
 * Renders a hook inside the provider, with a fake service behind the platform's `fetch`. Tests may
 * add or replace entries of `answers` later, and the next requests use them.
 */
async function renderForm<Result>(hook: () => Result, answers: Answers = {}) {
  const service = fakeService(answers);
  const platform = testPlatform({ fetch: service.fetch });
  const wrapper = ({ children }: { children: ReactNode }) => createElement(CoreProvider, { platform }, children);
  const { result, unmount } = renderHook(hook, { wrapper });
  // The result is null until the hook has run for the first time, which need not be the case right
  // after `renderHook`.
  await waitFor(() => expect(result.current).not.toBeNull());
  // `form` is the live result object. Read `form.current` again after each `act`, because a copy
  // taken earlier keeps the values and functions of an old render.
  return { form: result as { current: NonNullable<Result> }, unmount, ...service };
}

const ravi = { name: 'Ravi', email: 'ravi@shop.in', password: '1234567890', accountType: 'seller' } as const;
const shop = { name: 'Shop', stateCode: '33', gstRegistration: 'regular', gstin: '' } as const;
const reset = { code: '123456', password: '1234567890', confirm: '1234567890' };

// The errors are computed while this table is built, and each row then only compares them. The
// rows pin down the limits: a password of 128 characters passes and one of 129 fails, spaces
// around an email or GSTIN are ignored but one before a code is not, and an unregistered company
// may have any text left over as its GSTIN.
test.each([
  [
    formErrors(signInRules, { email: '  ', password: '' }),
    { email: 'err_emailRequired', password: 'err_passwordRequired' },
  ],
  [formErrors(signInRules, { email: ' ravi@shop ', password: 'x' }), { email: 'err_emailInvalid' }],
  [formErrors(signInRules, { email: ' ravi@shop.in ', password: ' ' }), {}],
  [formErrors(signUpRules, { ...ravi, password: '123456789' }), { password: 'err_weakPassword' }],
  [formErrors(signUpRules, { ...ravi, password: 'x'.repeat(129) }), { password: 'err_weakPassword' }],
  [formErrors(signUpRules, { ...ravi, password: 'x'.repeat(128) }), {}],
  [formErrors(resetPasswordRules, { ...reset, code: ' 123456' }), { code: 'auth_codeInvalid' }],
  [
    formErrors(resetPasswordRules, { ...reset, code: '12345', confirm: '' }),
    { code: 'auth_codeInvalid', confirm: 'err_passwordsDiffer' },
  ],
  [formErrors(resetPasswordRules, reset), {}],
  [
    formErrors(newCompanyRules, { ...shop, name: ' ' }),
    { name: 'err_companyNameRequired', gstin: 'err_gstinRequired' },
  ],
  [formErrors(newCompanyRules, { ...shop, gstRegistration: 'unregistered', gstin: 'left over' }), {}],
  [formErrors(newCompanyRules, { ...shop, gstin: '27AAPFU0939F1ZV' }), { gstin: 'err_gstinStateMismatch' }],
  [formErrors(newCompanyRules, { ...shop, stateCode: '27', gstin: '27AAPFU0939F1ZX' }), { gstin: 'err_gstinInvalid' }],
  [formErrors(newCompanyRules, { ...shop, stateCode: '27', gstin: ' 27AAPFU0939F1ZV ' }), {}],
])('the validation gives %o', (errors, expected) => {
  expect(errors).toEqual(expected);
});

// Both fields are touched, but the password is still empty, so only the email shows an error at
// first.
test('a field shows its error once it was filled in and left, and every field after submitting', async () => {
  const { form, calls } = await renderForm(useSignInForm);
  const shown = () => [form.current.form.visibleError('email'), form.current.form.visibleError('password')];
  act(() => {
    form.current.form.touch('email');
    form.current.form.touch('password');
    form.current.form.set('email', 'ravi');
  });
  expect(shown()).toEqual(['err_emailInvalid', null]);
  await act(() => form.current.submit());
  expect(shown()).toEqual(['err_emailInvalid', 'err_passwordRequired']);
  // Invalid input never reaches the service.
  expect(calls()).toEqual([]);

  // `reset` hides the errors and makes its values the new starting point. `isDirty` compares with
  // these, so typing the same email again makes the form clean.
  act(() => form.current.form.reset({ email: 'asha@shop.in', password: '' }));
  expect(shown()).toEqual([null, null]);
  expect(form.current.form.isDirty).toBe(false);
  act(() => form.current.form.set('email', 'ravi'));
  expect(form.current.form.isDirty).toBe(true);
  act(() => form.current.form.set('email', 'asha@shop.in'));
  expect(form.current.form.isDirty).toBe(false);
});

test('two presses send one request, and an error is shown until the next attempt', async () => {
  const answers: Answers = {};
  const { form, calls } = await renderForm(() => useForgotPasswordForm(' ravi@shop.in '), answers);
  // Both calls come from the same render, so the second can't yet see `busy` as true. It must be
  // stopped all the same.
  await act(() => Promise.all([form.current.submit(), form.current.submit()]));
  expect(calls()).toHaveLength(1);
  // `answers` is still empty, so the request fails, and the form reports that as a network error.
  expect(form.current).toMatchObject({ busy: false, sent: null, error: { message: 'err_network', detail: null } });

  answers['POST /v1/auth/password/forgot'] = () => reply(204);
  await act(() => form.current.submit());
  expect(form.current).toMatchObject({ error: null, sent: 'ravi@shop.in' });
});

// Three attempts with one email: the first finds it taken, the second fails after the sign-up was
// accepted, and the third finds it taken again. Only the third may sign in.
test('if the answer to a sign-up was lost, the next attempt signs in', async () => {
  const tokens = { access_token: 'a', refresh_token: 'r' };
  const emailTaken = () => reply(409, { status: 409, code: 'EMAIL_TAKEN' });
  const answers: Answers = { 'POST /v1/auth/signup': emailTaken, 'POST /v1/auth/login': () => reply(200, tokens) };
  const { form, calls } = await renderForm(useSignUpForm, answers);
  for (const field of ['name', 'email', 'password'] as const) act(() => form.current.form.set(field, ravi[field]));
  await act(() => form.current.submit());
  expect(form.current.error?.message).toBe('err_emailTaken');
  // The sign-up itself succeeds now, but there is no answer yet for `/v1/auth/me`. The attempt
  // fails as a whole, and the form remembers the email.
  answers['POST /v1/auth/signup'] = () => reply(200, tokens);
  await act(() => form.current.submit());
  expect(form.current.error?.message).toBe('err_network');

  answers['POST /v1/auth/signup'] = emailTaken;
  answers['GET /v1/auth/me'] = () =>
    reply(200, { user: { ...ravi, id: 'u', account_type: 'seller' }, memberships: [] });
  await act(() => form.current.submit());
  expect(form.current.error).toBeNull();
  // A single login proves that the first EMAIL_TAKEN did not lead to a sign-in.
  expect(calls().filter((call) => call === 'POST /v1/auth/login')).toHaveLength(1);
});

test('a first company also creates an organisation, and its GSTIN fills in the state', async () => {
  const user = { id: 'u', email: 'a@shop.in', name: 'Asha', account_type: 'seller' };
  const created = vi.fn();
  // The current company is read in the same render, to check that the new company gets opened.
  const { form, sent } = await renderForm(
    () => ({ ...useNewCompanyForm(created), current: usePrefs((prefs) => prefs.currentCompanyId) }),
    {
      'GET /v1/orgs': () => reply(200, []),
      'POST /v1/orgs': ({ body }: SentCall) => reply(200, { id: 'o1', ...(body as object) }),
      'POST /v1/orgs/o1/companies': () => reply(200, { id: 'c1' }),
      'GET /v1/auth/me': () => reply(200, { user, memberships: [] }),
    },
  );
  act(() => {
    form.current.form.set('name', ' Asha Stores ');
    // Spaces are dropped, letters become capitals and the rest is cut off after 15 characters. The
    // first two digits, 27, then select the state.
    form.current.setGstin('27 aapfu 0939f1zv and more');
  });
  expect(form.current.form.values).toMatchObject({ gstin: '27AAPFU0939F1ZV', stateCode: '27' });
  // Without a state in the GSTIN, the form returns to the state that was chosen before.
  for (const text of ['99', '']) {
    act(() => form.current.setGstin(text));
    expect(form.current.form.values.stateCode).toBe('33');
  }
  act(() => form.current.setGstin('27aapfu0939f1zv'));

  await act(() => form.current.submit());
  // The organisation is created first, because the company's address contains its id. It takes the
  // company's trimmed name.
  expect(sent.filter(({ call }) => call.startsWith('POST')).map(({ body }) => body)).toEqual([
    { name: 'Asha Stores' },
    {
      name: 'Asha Stores',
      state_code: '27',
      gst_registration: 'regular',
      gstin: '27AAPFU0939F1ZV',
      base_currency: 'INR',
    },
  ]);
  expect(form.current).toMatchObject({ error: null, current: 'c1' });
  expect(created).toHaveBeenCalledOnce();
});

// The service stores the company, but its answer is lost. Later attempts must find this company
// instead of creating a second one.
test('a retry uses the existing company, even if the answer to its creation was lost', async () => {
  const user = { id: 'u', email: 'a@shop.in', name: 'Asha', account_type: 'seller' };
  const companies: object[] = [];
  const connectionLost = () => {
    throw new TypeError('connection lost');
  };
  const answers: Answers = {
    'GET /v1/orgs': () => reply(200, [{ id: 'o1', name: 'Asha' }]),
    'GET /v1/orgs/o1/companies': () => reply(200, companies),
    'POST /v1/orgs/o1/companies': ({ body }) => {
      // The id is computed before the push, so the first company gets "c1". The failure comes
      // after the push, as if the connection broke once the service had done its work.
      companies.push({ id: `c${companies.length + 1}`, org_id: 'o1', ...(body as object) });
      return connectionLost();
    },
    'GET /v1/auth/me': connectionLost,
  };
  const created = vi.fn();
  const { form } = await renderForm(() => useNewCompanyForm(created), answers);
  act(() => {
    form.current.form.set('name', 'Asha Stores');
    form.current.setGstin('27aapfu0939f1zv');
  });
  // The first attempt loses the answer to the creation. The second gets past that step, but fails
  // at `/v1/auth/me`.
  await act(() => form.current.submit());
  await act(() => form.current.submit());
  expect(form.current.error?.message).toBe('err_network');
  answers['GET /v1/auth/me'] = () => reply(200, { user, memberships: [] });
  await act(() => form.current.submit());
  expect(created).toHaveBeenCalledOnce();
  // Three attempts have left one company, and `created` was called only for the attempt that went
  // through.
  expect(companies).toHaveLength(1);

  // With another name it is no longer a retry, so a second company is created.
  act(() => form.current.form.set('name', 'Asha Stores 2'));
  await act(() => form.current.submit());
  expect(companies).toHaveLength(2);
});

test('a user who leaves the form before the answer arrives is not taken to the new company', async () => {
  // Replaced when the request for the company arrives. Calling it before that would do nothing,
  // and `sending` would never end.
  let answer = () => {};
  const user = { id: 'u', email: 'a@shop.in', name: 'Asha', account_type: 'seller' };
  const created = vi.fn();
  const { form, unmount, calls } = await renderForm(() => useNewCompanyForm(created), {
    'GET /v1/orgs': () => reply(200, [{ id: 'o1', name: 'Asha' }]),
    'POST /v1/orgs/o1/companies': () =>
      new Promise((resolve) => {
        answer = () => resolve(reply(200, { id: 'c1' }));
      }),
    'GET /v1/auth/me': () => reply(200, { user, memberships: [] }),
  });
  act(() => {
    form.current.form.set('name', 'Asha Stores');
    form.current.form.set('gstRegistration', 'unregistered');
  });
  // Not awaited here, because it can't finish until the test calls `answer`.
  const sending = form.current.submit();
  await waitFor(() => expect(calls()).toContain('POST /v1/orgs/o1/companies'));
  unmount();
  answer();
  await sending;
  // The submission runs to its end without the form and still loads the user's data again. Only
  // the callback that would change the page is left out.
  expect(calls().at(-1)).toBe('GET /v1/auth/me');
  expect(created).not.toHaveBeenCalled();
});
