export default {
  drop_title: 'Close everything without saving?',
} as const;
