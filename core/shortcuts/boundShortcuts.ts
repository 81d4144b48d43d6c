import type { PlatformKind } from '../device/platform';

/** Ids of the shortcuts that have an effect on this platform. */
export const boundShortcuts = (kind: PlatformKind): readonly string[] =>
  kind === 'web' ? ['sale.new', 'record.save', 'record.saveAndNew', 'sale.focusItem'] : [];
