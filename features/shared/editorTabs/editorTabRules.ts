import { isDesktop } from '@/core/device/isDesktop';
import type { PlatformKind } from '@/core/device/platform';
import type { EditorTabMode } from '@/core/preferences/preferenceRules';
import type { LayoutClass } from '@/core/theme/layoutClass';

export { clampEditorTabLimit, editorTabLimit } from '@/core/preferences/preferenceRules';

/** Of the editor beside a screen, in pixels. */
export const editorDockWidth = { min: 480, margin: 32, step: 32, bigStep: 128 } as const;

export const editorTabsShortcuts = [
  'editorTabs.toggle',
  'editorTabs.next',
  'editorTabs.prev',
  'editorTabs.fullscreen',
  'editorTabs.close',
  'editorTabs.new',
] as const;

/** Phones and tablets open editors as pages. */
export const editorTabsEnabled = (kind: PlatformKind, layoutClass: LayoutClass): boolean =>
  (kind === 'web' || isDesktop({ kind })) && layoutClass === 'expanded';

/** Never narrower than a form can be, even if the window is. */
export function clampDockWidth(width: number, available: number): number {
  const { min, margin } = editorDockWidth;
  return Math.max(min, Math.min(available - margin, Math.round(width)));
}

/** Bills and payments need the room. */
export const defaultTabMode = (entity: string): EditorTabMode =>
  entity === 'sale' || entity === 'payment' ? 'fullscreen' : 'docked';

export const tabModeFor = (entity: string, modes: Readonly<Record<string, EditorTabMode>>): EditorTabMode =>
  modes[entity] ?? defaultTabMode(entity);
