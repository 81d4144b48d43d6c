import type { PlatformKind } from '../device/platform';

/** The shortcuts that something listens for. The others are described, and wait for a shell with a keyboard. */
export const boundShortcuts = (kind: PlatformKind): readonly string[] =>
  kind === 'web' ? ['sale.new', 'record.save', 'record.saveAndNew'] : [];
