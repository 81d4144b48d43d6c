export default {
  paper_mm104: '4 inch (104 mm)',
  paper_mm58: '58 mm',
  paper_mm80: '80 mm',
} as const;
