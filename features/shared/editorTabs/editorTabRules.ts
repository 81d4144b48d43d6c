import { isDesktop } from '@/core/device/isDesktop';
import type { PlatformKind } from '@/core/device/platform';
import type { EditorTabMode } from '@/core/preferences/preferenceRules';
import type { LayoutClass } from '@/core/theme/layoutClass';

export { clampEditorTabLimit, editorTabLimit } from '@/core/preferences/preferenceRules';

/** Limits and steps for the width of an editor that is docked beside a screen, in pixels. */
export const editorDockWidth = { min: 480, margin: 32, step: 32, bigStep: 128 } as const;

export const editorTabsShortcuts = [
  'editorTabs.toggle',
  'editorTabs.next',
  'editorTabs.prev',
  'editorTabs.fullscreen',
  'editorTabs.close',
  'editorTabs.new',
] as const;

/**
 * Editors only open in tabs in wide windows of a browser or the desktop app. Elsewhere they open as pages or over a
 * list.
 */
export const editorTabsEnabled = (kind: PlatformKind, layoutClass: LayoutClass): boolean =>
  (kind === 'web' || isDesktop({ kind })) && layoutClass === 'expanded';

/** Limits the width of the docked editor to the window, but never makes it too narrow for a form. */
export function clampDockWidth(width: number, available: number): number {
  const { min, margin } = editorDockWidth;
  return Math.max(min, Math.min(available - margin, Math.round(width)));
}

/** Documents and payments need the width of the whole window. */
export const defaultTabMode = (entity: string): EditorTabMode =>
  entity === 'sale' || entity === 'payment' ? 'fullscreen' : 'docked';

export const tabModeFor = (entity: string, modes: Readonly<Record<string, EditorTabMode>>): EditorTabMode =>
  modes[entity] ?? defaultTabMode(entity);
