export default {
  locked_body: 'You were signed out. What you were typing is still here: sign in as {email} to go on.',
  locked_title: 'Sign in again',
} as const;
