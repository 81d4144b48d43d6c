export default {
  firstSync_body: 'TODO',
  firstSync_once: 'TODO',
  firstSync_percent: 'TODO',
  firstSync_title: 'TODO',
  firstSync_waiting: 'TODO',
};
