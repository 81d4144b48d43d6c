export default {
  helpChq_account: 'TODO',
  helpChq_date: 'TODO',
};
