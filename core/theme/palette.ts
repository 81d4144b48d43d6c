/*
 * Builds the colours of a theme from a resolved mode and an accent. Neutral and status colours
 * depend on the mode alone, accent colours on the mode and the accent, and `palette()` merges both
 * lookups and adds a few derived roles. The types come from the list of roles, so a role added
 * there does not compile until the mode table or the merged object supplies it.
 */
import type { Accent, ResolvedThemeMode } from './tokens';

export const colorRoles = [
  'bg',
  'surface',
  'surfaceMuted',
  'surfaceRaised',
  'border',
  'borderStrong',
  'text',
  'textMuted',
  'textSubtle',
  'primary',
  'onPrimary',
  'primarySoft',
  'onPrimarySoft',
  'seed',
  'ring',
  'success',
  'onSuccess',
  'successSoft',
  'danger',
  'onDanger',
  'dangerSoft',
  'warning',
  'onWarning',
  'warningSoft',
  'info',
  'onInfo',
  'infoSoft',
  'receivable',
  'payable',
  'pending',
  'overlay',
] as const;

export type ColorRole = (typeof colorRoles)[number];
export type Palette = Readonly<Record<ColorRole, string>>;

/**
 * Roles that `palette()` fills in from the accent. Being named here exempts a role from the mode
 * table, so the object that `palette()` returns must then set it.
 */
type AccentRole = 'primary' | 'onPrimary' | 'primarySoft' | 'onPrimarySoft' | 'seed' | 'ring';
/**
 * Roles without a colour of their own. `palette()` copies them from success, danger and warning,
 * so a change to one of those moves its alias too.
 */
type StatusAlias = 'receivable' | 'payable' | 'pending';

/**
 * Each mode must give all 22 roles that remain after the accent roles and aliases are excluded. A
 * missing one is a type error, not a fallback to another mode.
 */
const base: Record<ResolvedThemeMode, Record<Exclude<ColorRole, AccentRole | StatusAlias>, string>> = {
  light: {
    bg: '#F5F6F8',
    surface: '#FFFFFF',
    surfaceMuted: '#F0F2F5',
    surfaceRaised: '#FFFFFF',
    border: '#E2E5EA',
    borderStrong: '#C6CCD5',
    text: '#0F1720',
    textMuted: '#465262',
    textSubtle: '#667080',
    success: '#157A34',
    onSuccess: '#FFFFFF',
    successSoft: '#E6F4EA',
    danger: '#C62828',
    onDanger: '#FFFFFF',
    dangerSoft: '#FDECEA',
    warning: '#A15F00',
    onWarning: '#FFFFFF',
    warningSoft: '#FFF4E5',
    info: '#1565C0',
    onInfo: '#FFFFFF',
    infoSoft: '#E8F0FE',
    overlay: 'rgba(15, 23, 32, 0.45)',
  },
  dark: {
    bg: '#0A0D12',
    surface: '#12161D',
    surfaceMuted: '#1A1F28',
    surfaceRaised: '#1E242E',
    border: '#262D38',
    borderStrong: '#3A4352',
    text: '#E8ECF1',
    textMuted: '#A7B0BD',
    textSubtle: '#808A99',
    success: '#6EDD8F',
    onSuccess: '#00210B',
    successSoft: '#14361F',
    danger: '#FF8A80',
    onDanger: '#3B0908',
    dangerSoft: '#441513',
    warning: '#FFC46B',
    onWarning: '#2B1A00',
    warningSoft: '#3D2A09',
    info: '#8AB4F8',
    onInfo: '#00305B',
    infoSoft: '#17304F',
    overlay: 'rgba(0, 0, 0, 0.6)',
  },
  sunlight: {
    bg: '#FFFFFF',
    surface: '#FFFFFF',
    surfaceMuted: '#F0F0F0',
    surfaceRaised: '#FFFFFF',
    border: '#3A3A3A',
    borderStrong: '#0A0A0A',
    text: '#0A0A0A',
    textMuted: '#1F1F1F',
    textSubtle: '#2E2E2E',
    success: '#0B6B2B',
    onSuccess: '#FFFFFF',
    successSoft: '#D5EFDD',
    danger: '#9B1B1B',
    onDanger: '#FFFFFF',
    dangerSoft: '#F8DCDA',
    warning: '#8A5200',
    onWarning: '#FFFFFF',
    warningSoft: '#FCE9CC',
    info: '#0D47A1',
    onInfo: '#FFFFFF',
    infoSoft: '#DCE7FB',
    overlay: 'rgba(0, 0, 0, 0.6)',
  },
};

/**
 * The order matters: all four entries are strings, so the compiler does not notice if two of them
 * are swapped.
 */
type AccentColors = readonly [seed: string, primary: string, soft: string, onSoft: string];

/**
 * The seed and the primary colour differ only for kungumam, manjal and kari in light and sunlight
 * mode. There the primary is darker, because white text is placed on it: kungumam in light mode
 * has the seed #D9641E but the primary #B8500F.
 */
const accentColors: Record<Accent, Record<ResolvedThemeMode, AccentColors>> = {
  vaanam: {
    light: ['#1E63C6', '#1E63C6', '#E8F0FC', '#14498F'],
    dark: ['#6EA8FE', '#6EA8FE', '#16263F', '#A9C8FF'],
    sunlight: ['#14498F', '#14498F', '#DCE7FB', '#0B2E5E'],
  },
  vayal: {
    light: ['#1B7F4A', '#1B7F4A', '#E6F4EC', '#115C35'],
    dark: ['#4CC38A', '#4CC38A', '#12301F', '#8BDDB0'],
    sunlight: ['#115C35', '#115C35', '#D5EFDD', '#0A3D22'],
  },
  kungumam: {
    light: ['#D9641E', '#B8500F', '#FCEEE4', '#8F3C0C'],
    dark: ['#F59E5B', '#F59E5B', '#3A2212', '#FFC49A'],
    sunlight: ['#B84F12', '#9A410E', '#FBE3D2', '#6B2C08'],
  },
  manjal: {
    light: ['#B8860B', '#86620A', '#FBF3DC', '#6A4E07'],
    dark: ['#E0B84A', '#E0B84A', '#33290F', '#F0D38A'],
    sunlight: ['#7A5A08', '#6A4E07', '#F7EBC4', '#4A3605'],
  },
  kari: {
    light: ['#0E9F8A', '#0B7A6B', '#E2F5F2', '#0A6356'],
    dark: ['#3FD1BC', '#3FD1BC', '#0F2E2A', '#8CE6D9'],
    sunlight: ['#0A7466', '#0A6356', '#D2F0EB', '#064038'],
  },
};

/**
 * Takes a resolved mode, so "system" must be turned into one of the other three first. For dark
 * and kungumam, `primary` and `ring` are #F59E5B, and `payable` is the dark danger colour #FF8A80.
 */
export function palette(mode: ResolvedThemeMode, accent: Accent): Palette {
  const colors = base[mode];
  const [seed, primary, primarySoft, onPrimarySoft] = accentColors[accent][mode];
  // The spread cannot clash with the roles below it, because the type of the mode table excludes
  // them. Primary colours are light in dark mode, so the text on them is dark there and white in
  // the other modes.
  return {
    ...colors,
    primary,
    onPrimary: mode === 'dark' ? '#0A0D12' : '#FFFFFF',
    primarySoft,
    onPrimarySoft,
    seed,
    ring: primary,
    receivable: colors.success,
    payable: colors.danger,
    pending: colors.warning,
  };
}
