export default {
  prefixes_firm: 'Firm',
  prefixes_firmHelp: 'Every firm has its own prefixes.',
  prefixes_intro: 'A prefix is what a bill number starts with, like INV- in INV-25.',
} as const;
