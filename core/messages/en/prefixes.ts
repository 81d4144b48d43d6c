export default {
  prefixes_firm: 'TODO',
  prefixes_firmHelp: 'TODO',
  prefixes_intro: 'TODO',
} as const;
