export default {
  reports_favourite: 'TODO',
  reports_favourites: 'TODO',
  reports_noMatches: 'TODO',
  reports_none: 'No reports for you here',
  reports_noneBody: 'TODO',
  reports_ownOnly: 'Your bills only',
  reports_search: 'TODO',
  reports_unfavourite: 'TODO',
} as const;
