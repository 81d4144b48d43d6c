export default {
  invite_accept: 'Join company',
  invite_body: "You're invited to {company} as {role}.",
  invite_checking: 'Checking your invitation…',
  invite_expired: 'This invitation has expired or was cancelled. Ask for a new one.',
  invite_forEmail: 'This invitation is for {email}.',
  invite_notFound: "This invitation link isn't valid.",
  invite_openApp: 'Open Kelvara',
  invite_signIn: 'Sign in to join',
  invite_signUp: 'Create an account',
  invite_title: 'Join {company}',
  invite_wrongEmail: "You're signed in as {email}. Sign out and sign in as {invited} to join.",
} as const;
