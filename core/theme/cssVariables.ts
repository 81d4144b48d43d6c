import { borderWidthOf } from './nativeTheme';
import { colorRoles, palette } from './palette';
import { type Accent, accents, defaultAccent, type ResolvedThemeMode } from './tokens';

const modes = ['light', 'dark', 'sunlight'] as const satisfies readonly ResolvedThemeMode[];

const kebab = (role: string) => role.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`);

/** The colours and the border width of one theme mode and accent, as CSS custom properties. */
export function themeVars(mode: ResolvedThemeMode, accent: Accent): Record<string, string> {
  const colors = palette(mode, accent);
  return {
    ...Object.fromEntries(colorRoles.map((role) => [`--c-${kebab(role)}`, colors[role]])),
    '--border-width': `${borderWidthOf(mode)}px`,
  };
}

function rule(mode: ResolvedThemeMode, accent: Accent) {
  const attributes = `[data-theme="${mode}"][data-accent="${accent}"]`;
  // The light theme with the default accent also applies while the page has not set its theme yet. Otherwise the page
  // would appear without colours for a moment.
  const selector = mode === 'light' && accent === defaultAccent ? `:root, ${attributes}` : attributes;
  const vars = Object.entries(themeVars(mode, accent)).map(([name, value]) => `${name}:${value}`);
  return `${selector}{${vars.join(';')};color-scheme:${mode === 'dark' ? 'dark' : 'light'}}`;
}

/** The CSS rules of all theme modes and accents, one per line. */
export const cssVariables = () => modes.flatMap((mode) => accents.map((accent) => rule(mode, accent))).join('\n');
