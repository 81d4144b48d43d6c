import { useRegistrySettings as useRegistryRows } from '@/core/settings/useRegistrySettings';
import { useCompositionScheme } from './useCompositionScheme';

/** The settings of a group. Includes the switch for the composition scheme in the group where it belongs. */
export const useRegistrySettings = (group: string) => useRegistryRows(group, useCompositionScheme());
