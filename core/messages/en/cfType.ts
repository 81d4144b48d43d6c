export default {
  cfType_checkbox: 'Yes / No',
  cfType_date: 'Date',
  cfType_number: 'Number',
  cfType_select: 'Choice list',
  cfType_text: 'Text',
} as const;
