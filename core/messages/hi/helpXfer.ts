export default {
  helpXfer_accountName: 'TODO',
  helpXfer_adjustCash: 'TODO',
  helpXfer_amount: 'TODO',
  helpXfer_date: 'TODO',
  helpXfer_description: 'TODO',
  helpXfer_from: 'TODO',
  helpXfer_to: 'TODO',
  helpXfer_type: 'TODO',
};
