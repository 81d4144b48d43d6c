import { type SvgViewProps, svgFill } from './svgFill';

/**
 * Shows an SVG that was made for printing, scaled to fill its parent. Drawn without an iframe, which would flicker
 * whenever the SVG changes while the user types.
 */
export function SvgView({ svg }: SvgViewProps) {
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the picture is the app's own, with its texts escaped
  return <div aria-hidden dangerouslySetInnerHTML={{ __html: svgFill(svg) }} />;
}
