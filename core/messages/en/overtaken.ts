export default {
  overtaken_afresh: 'Open latest details',
  overtaken_body:
    'While you were editing, someone saved changes on another device. Note down your changes, open the latest details and enter your changes again.',
  overtaken_see: 'See the latest details',
  overtaken_title: 'Your changes were not saved',
} as const;
