export interface SvgViewProps {
  /** A whole picture, of which every text is escaped. */
  readonly svg: string;
}

/** The picture takes the size of its box, in place of the one that it has on paper. */
export const svgFill = (svg: string): string =>
  svg.replace('<svg ', '<svg style="position:absolute;left:0;top:0;width:100%;height:100%" ');
