export default {
  leaving_body:
    '{count, plural, one {# entry} other {# entries}} on this device {count, plural, one {has} other {have}} not synced yet. If you log out, {count, plural, one {it} other {they}} will still sync when there is internet.',
  leaving_title: 'Log out before everything has synced?',
} as const;
