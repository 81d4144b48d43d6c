export default {
  drop_title: 'Close without saving?',
} as const;
