import type { Ref } from 'react';
import { Text as PlatformText, type TextProps as PlatformTextProps, StyleSheet, type TextInstance } from 'react-native';
import { typeface } from '../theme/typeface';
import { themed, useStyles } from '../theme/useStyles';

type TextVariant = 'display' | 'title' | 'heading' | 'body' | 'label' | 'caption' | 'muted';

export interface TextProps extends Omit<PlatformTextProps, 'ref'> {
  readonly ref?: Ref<TextInstance>;
  readonly variant?: TextVariant;
  /** The heading's level for a screen reader in a browser. */
  readonly 'aria-level'?: number;
}

/**
 * Leaves room for the marks above and below Devanagari letters. Small text gets more, so that its lines are easier to
 * follow.
 */
export const lineHeightOf = (size: number) => Math.round(size * (size < 18 ? 1.5 : 1.35));

const variants = themed(({ colors, fontSize, fontWeight }) => {
  const sized = (size: number) => ({ ...typeface, fontSize: size, lineHeight: lineHeightOf(size) });
  return {
    display: { ...sized(fontSize.display), fontWeight: fontWeight.bold, letterSpacing: -0.5, color: colors.text },
    title: { ...sized(fontSize['3xl']), fontWeight: fontWeight.semibold, letterSpacing: -0.4, color: colors.text },
    heading: { ...sized(fontSize.lg), fontWeight: fontWeight.semibold, color: colors.text },
    body: { ...sized(fontSize.body), color: colors.text },
    label: { ...sized(fontSize.sm), fontWeight: fontWeight.medium, color: colors.text },
    caption: { ...sized(fontSize.caption), color: colors.textSubtle },
    muted: { ...sized(fontSize.body), color: colors.textMuted },
  };
});

/** Adapts the line height to a font size set in `style`. The variant's line height would cut larger text off. */
function ownLine(style: PlatformTextProps['style']) {
  const own = StyleSheet.flatten(style);
  if (typeof own?.fontSize !== 'number' || own.lineHeight !== undefined) return null;
  return { lineHeight: lineHeightOf(own.fontSize) };
}

export function Text({ variant = 'body', style, ...rest }: TextProps) {
  const styles = useStyles(variants);
  return <PlatformText style={[styles[variant], style, style ? ownLine(style) : null]} {...rest} />;
}
