export const PX_PER_MM = 96 / 25.4;

export interface HtmlViewProps {
  /** A complete HTML document that loads nothing from the network. */
  readonly html: string;
  /** Width of the paper. */
  readonly widthMm: number;
  /** Height of the paper. Absent for a receipt, which has no fixed length. */
  readonly heightMm?: number;
  /** The page's name for a screen reader. */
  readonly label: string;
}
