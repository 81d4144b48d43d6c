export default {
  paper_mm104: 'TODO',
  paper_mm58: 'TODO',
  paper_mm80: 'TODO',
};
