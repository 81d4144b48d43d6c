import type { PlatformKind } from '../device/platform';

/** Ids of the shortcuts that work on this platform. Most shortcuts are only defined so far. */
export const boundShortcuts = (kind: PlatformKind): readonly string[] =>
  kind === 'web' ? ['sale.new', 'record.save', 'record.saveAndNew'] : [];
