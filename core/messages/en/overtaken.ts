export default {
  overtaken_afresh: 'Open latest',
  overtaken_body:
    'This was changed on another device while you were editing, so your changes are not saved. Note them down, open the latest version and enter them again.',
  overtaken_see: 'See the latest version',
  overtaken_title: 'Changed on another device',
} as const;
