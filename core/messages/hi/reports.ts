export default {
  reports_favourite: 'TODO',
  reports_favourites: 'TODO',
  reports_noMatches: 'TODO',
  reports_none: 'TODO',
  reports_noneBody: 'TODO',
  reports_ownOnly: 'TODO',
  reports_search: 'TODO',
  reports_unfavourite: 'TODO',
};
