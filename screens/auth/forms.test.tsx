/*
 * Runs the sign-in, sign-up, password reset and new-company screens against a fake service, and
 * checks what the user sees and what is sent. `open` renders a page inside its providers and
 * returns the service, whose record of requests some tests read at the end. `field`, `fill` and
 * `press` wait for their element, so tests must await them in the order in which a user would act.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { beforeAll, expect, test } from 'vitest';
import { CoreProvider } from '@/core/app/context';
import { kelvara } from '@/core/products/kelvara';
import { ProductProvider } from '@/core/products/productProvider';
import { fakeService, reply, testPlatform } from '@/core/testing';
import { router } from '@/ui/testing/router';
import { NewCompanyScreen } from '../companies/NewCompanyScreen';
import { ForgotPasswordScreen } from './ForgotPasswordScreen';
import { SignInScreen } from './SignInScreen';
import { SignUpScreen } from './SignUpScreen';

// Loads the texts before the tests, because the first import compiles them. On a busy machine, this takes longer than a
// test waits for an element.
beforeAll(() => import('@/core/messages/english'), 60_000);

/**
 * `answers` maps a method and path to the function that replies. A test that opens several pages
 * calls `cleanup` in between, or its queries would find elements of both.
 */
function open(page: ReactElement, answers: Parameters<typeof fakeService>[0] = {}) {
  const service = fakeService(answers);
  render(
    <CoreProvider platform={testPlatform({ fetch: service.fetch })}>
      <ProductProvider product={kelvara}>{page}</ProductProvider>
    </CoreProvider>,
  );
  return service;
}

/**
 * Looks only at `input` elements, in case something else has the same label.
 */
const field = (name: string) => screen.findByLabelText<HTMLInputElement>(name, { selector: 'input' });
const fill = async (name: string, value: string) => fireEvent.change(await field(name), { target: { value } });
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
/**
 * The answer that tells the pages whether sign-up is open.
 */
const config = (open: boolean) => ({ 'GET /v1/app/config': () => reply(200, { signup_open: open }) });

test('a new password is set with a pasted code that contains spaces and dashes', async () => {
  const { sent } = open(<ForgotPasswordScreen />, {
    'POST /v1/auth/password/forgot': () => reply(204),
    'POST /v1/auth/password/reset': () => reply(204),
  });
  // The spaces around the address are deliberate: the requests expected below carry it without
  // them.
  await fill('Email', ' asha@example.in ');
  await press('Send code');
  await fill('6-digit code', '12-34 56 789');
  expect((await field('6-digit code')).value).toBe('123456');
  // The leading space is part of the password. The first try fails because the confirmation lacks
  // it, and the request must keep it: passwords are not trimmed, unlike the address.
  await fill('New password', ' ten letters');
  await fill('Type it again', 'ten letters');
  await press('Set new password');
  await screen.findByText('The two passwords are not the same.');
  expect(document.activeElement).toBe(await field('Type it again'));
  await fill('Type it again', ' ten letters');
  await press('Set new password');
  await screen.findByText(/Your password is changed/);
  // Two requests, not three: the try with different passwords was stopped before sending.
  expect(sent.map(({ body }) => body)).toEqual([
    { email: 'asha@example.in' },
    { email: 'asha@example.in', code: '123456', password: ' ten letters' },
  ]);
});

test('"Forgot password?" takes over the email address from the sign-in page', async () => {
  open(<SignInScreen />);
  await fill('Email', ' asha@example.in ');
  fireEvent.click(screen.getByText('Forgot password?'));
  expect(router.push).toHaveBeenCalledWith({ pathname: '/forgot-password', params: { email: 'asha@example.in' } });
});

test('the sign-up form is hidden only if the service has said that sign-up is closed', async () => {
  open(<SignInScreen />, config(true));
  fireEvent.click(await screen.findByRole('link', { name: 'Create account' }));
  expect(router.replace).toHaveBeenCalledWith('/signup');
  cleanup();
  // No answer for the config is given, so this covers the unknown case, in which the form must
  // appear.
  open(<SignUpScreen />);
  await field('Name');
  cleanup();
  open(<SignUpScreen />, config(false));
  await screen.findByText(/accounts are created for you/);
  // Means something only after the wait above: before the notice appears, the field could be
  // missing just because the answer has not come yet.
  expect(screen.queryByLabelText('Name')).toBeNull();
});

test('a new company must be in the state that its GSTIN names', async () => {
  const { calls } = open(<NewCompanyScreen />);
  await press('Create');
  expect(document.activeElement).toBe(await field('Company'));
  await fill('Company', 'Asha Stores');
  // Lower case and spaces are accepted: the first two digits, 27, still select Maharashtra.
  // Picking Goa afterwards makes the state and the number disagree.
  await fill('GSTIN', ' 27aapfu 0939f1zv');
  fireEvent.click(await screen.findByText('27 — Maharashtra'));
  await press(/^Goa/);
  await press('Create');
  await screen.findByText("GSTIN's first two digits don't match the state");
  expect(document.activeElement).toBe(await field('GSTIN'));
  // Neither the empty form nor the mismatch may reach the service.
  expect(calls()).toEqual([]);
});
