/*
 * Binds the shared activity hooks to one list of labels, so the activity screen and a record's
 * history word values alike.
 */
import { useActivityScreen as useLog } from '@/core/activity/useActivityScreen';
import { useRecordHistory as useHistory } from '@/core/activity/useRecordHistory';
import { billingActivityLabels } from './billingActivityLabels';

const activityLabels = [billingActivityLabels];

export const useActivityScreen = () => useLog({ activityLabels });

export const useRecordHistory = (rowId: string | null, limit?: number) => useHistory(rowId, limit, activityLabels);
