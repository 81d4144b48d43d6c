import { type SvgViewProps, svgFill } from './svgFill';

/** A picture made for paper, scaled to fill its parent. In a frame it would flicker with every key that changes it. */
export function SvgView({ svg }: SvgViewProps) {
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the picture is the app's own, with its texts escaped
  return <div aria-hidden dangerouslySetInnerHTML={{ __html: svgFill(svg) }} />;
}
