export default {
  companies_current: 'Current',
  companies_empty: 'No business yet',
  companies_emptyBody: 'Add your first business to start billing.',
  companies_subtitle: 'Pick which business to work in on this device.',
  companies_title: 'Choose a business',
} as const;
