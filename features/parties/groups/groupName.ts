import { letterCount } from '@/domain/shared/fieldProblem';

export const GROUP_NAME_MAX = 60;

/** Whether another group has the name is for the database to say. */
export function validateGroupName(name: string) {
  const letters = letterCount(name.trim());
  if (letters === 0) return 'parties_groupNameRequired';
  return letters > GROUP_NAME_MAX ? 'parties_groupNameTooLong' : null;
}
