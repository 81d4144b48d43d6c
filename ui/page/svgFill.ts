export interface SvgViewProps {
  /** A complete SVG document, with all texts escaped. */
  readonly svg: string;
}

/** Makes the SVG fill its box instead of having its printed size. */
export const svgFill = (svg: string): string =>
  svg.replace('<svg ', '<svg style="position:absolute;left:0;top:0;width:100%;height:100%" ');
