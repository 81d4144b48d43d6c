export default {
  locked_body: 'You were signed out. Sign in as {email} to continue. Everything you typed is still here.',
  locked_title: 'Sign in again',
} as const;
