export default {
  prefixes_firm: 'Firm',
  prefixes_firmHelp: 'Every firm has its own prefixes.',
  prefixes_intro: 'A prefix is the part before the number, like INV- in INV-25.',
} as const;
