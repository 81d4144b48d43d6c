import type { PlatformKind } from '../device/platform';

/** Ids of the shortcuts that work on this platform. The others are only defined, and nothing handles them yet. */
export const boundShortcuts = (kind: PlatformKind): readonly string[] =>
  kind === 'web' ? ['sale.new', 'record.save', 'record.saveAndNew'] : [];
