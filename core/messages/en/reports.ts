export default {
  reports_favourite: 'Add to favourites',
  reports_favourites: 'Favourites',
  reports_noMatches: 'No report matches',
  reports_none: 'No reports for you here',
  reports_noneBody: 'Your role does not allow these reports. Ask the owner for access.',
  reports_ownOnly: 'Your bills only',
  reports_search: 'Search reports…',
  reports_unfavourite: 'Remove from favourites',
} as const;
