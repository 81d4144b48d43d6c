import type { IconName } from '@/core/theme/icons';
import { glyphs } from './glyphs';
import { useTheme } from './ThemeProvider';
import { useIconScale } from './useTextScale';

export interface IconProps {
  readonly name: IconName;
  readonly size?: number;
  readonly color?: string;
  readonly strokeWidth?: number;
}

/** Hidden from screen readers: the label beside the icon or the control around it says what it means. */
export function Icon({ name, size = 22, color, strokeWidth = 2 }: IconProps) {
  const { colors } = useTheme();
  const Glyph = glyphs[name].default;
  return <Glyph size={size * useIconScale()} color={color ?? colors.textMuted} strokeWidth={strokeWidth} />;
}
