import { borderWidthOf } from './nativeTheme';
import { colorRoles, palette } from './palette';
import { type Accent, accents, defaultAccent, type ResolvedThemeMode } from './tokens';

const modes = ['light', 'dark', 'sunlight'] as const satisfies readonly ResolvedThemeMode[];

const kebab = (role: string) => role.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`);

/** The colours of one look as CSS custom properties. */
export function themeVars(mode: ResolvedThemeMode, accent: Accent): Record<string, string> {
  const colors = palette(mode, accent);
  return {
    ...Object.fromEntries(colorRoles.map((role) => [`--c-${kebab(role)}`, colors[role]])),
    '--border-width': `${borderWidthOf(mode)}px`,
  };
}

function rule(mode: ResolvedThemeMode, accent: Accent) {
  const named = `[data-theme="${mode}"][data-accent="${accent}"]`;
  // A page that names no theme yet must not flash up without colours.
  const selector = mode === 'light' && accent === defaultAccent ? `:root, ${named}` : named;
  const vars = Object.entries(themeVars(mode, accent)).map(([name, value]) => `${name}:${value}`);
  return `${selector}{${vars.join(';')};color-scheme:${mode === 'dark' ? 'dark' : 'light'}}`;
}

/** The style sheet of every look, one line each. */
export const cssVariables = () => modes.flatMap((mode) => accents.map((accent) => rule(mode, accent))).join('\n');
