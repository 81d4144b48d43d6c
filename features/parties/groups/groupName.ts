import { letterCount } from '@/domain/shared/fieldProblem';

export const GROUP_NAME_MAX = 60;

/** The error in a group's name, or null. Whether the name is in use is checked in the database. */
export function validateGroupName(name: string) {
  const letters = letterCount(name.trim());
  if (letters === 0) return 'parties_groupNameRequired';
  return letters > GROUP_NAME_MAX ? 'parties_groupNameTooLong' : null;
}
