export default {
  leaving_body:
    '{count, plural, one {# entry} other {# entries}} you saved on this device {count, plural, one {has} other {have}} not been sent yet. You can log out all the same: {count, plural, one {it is} other {they are}} sent in your name as soon as there is internet.',
  leaving_title: 'Not everything is sent yet. Log out?',
} as const;
