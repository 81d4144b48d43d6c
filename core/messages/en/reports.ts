export default {
  reports_favourite: 'TODO',
  reports_favourites: 'Favourites',
  reports_noMatches: 'No report matches',
  reports_none: 'No reports for you here',
  reports_noneBody: 'TODO',
  reports_ownOnly: 'Your bills only',
  reports_search: 'Search reports…',
  reports_unfavourite: 'TODO',
} as const;
