export default {
  drop_title: 'Close all forms without saving?',
} as const;
