export default {
  paper_mm104: '4 इंच',
  paper_mm58: '58 mm',
  paper_mm80: '80 mm',
};
