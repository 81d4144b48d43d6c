/** The filters of the activity log. The service decides which entries belong to each. */
export const activityKinds = [
  { id: 'all', label: 'activity_kindAll' },
  { id: 'item', label: 'activity_kindItem' },
  { id: 'stock', label: 'activity_kindStock' },
  { id: 'party', label: 'activity_kindParty' },
  { id: 'setting', label: 'activity_kindSetting' },
  { id: 'team', label: 'activity_kindTeam' },
  { id: 'documents', label: 'activity_kindDocuments' },
] as const;

export type ActivityKind = (typeof activityKinds)[number]['id'];
