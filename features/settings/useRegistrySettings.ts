import { useRegistrySettings as useRegistryRows } from '@/core/settings/useRegistrySettings';
import { useCompositionScheme } from './useCompositionScheme';

/** The rows of a group, with the composition scheme where it belongs. */
export const useRegistrySettings = (group: string) => useRegistryRows(group, useCompositionScheme());
