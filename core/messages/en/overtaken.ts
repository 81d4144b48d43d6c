export default {
  overtaken_afresh: 'Open afresh',
  overtaken_body:
    'This was changed on another device after you opened it. Your changes are not saved, but they are still here. To save them, open it afresh and enter them again.',
  overtaken_see: 'See what is stored now',
  overtaken_title: 'Changed on another device',
} as const;
