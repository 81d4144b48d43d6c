export default {
  cfType_checkbox: 'TODO',
  cfType_date: 'TODO',
  cfType_number: 'TODO',
  cfType_select: 'TODO',
  cfType_text: 'TODO',
};
