export default {
  invite_accept: 'TODO',
  invite_body: 'TODO',
  invite_checking: 'TODO',
  invite_expired: 'TODO',
  invite_forEmail: 'TODO',
  invite_notFound: 'TODO',
  invite_openApp: 'TODO',
  invite_signIn: 'TODO',
  invite_signUp: 'TODO',
  invite_title: 'TODO',
  invite_wrongEmail: 'TODO',
};
