export default {
  companies_current: 'TODO',
  companies_empty: 'TODO',
  companies_emptyBody: 'TODO',
  companies_subtitle: 'TODO',
  companies_title: 'TODO',
};
