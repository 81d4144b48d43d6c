export default {
  overtaken_afresh: 'Start again',
  overtaken_body:
    'While you were editing, other changes were saved. Note down your changes, then start again with the latest details.',
  overtaken_see: 'See the latest details',
  overtaken_title: 'Your changes were not saved',
} as const;
