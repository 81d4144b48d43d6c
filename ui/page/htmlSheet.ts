export const PX_PER_MM = 96 / 25.4;

export interface HtmlViewProps {
  /** A whole document that loads nothing from outside. */
  readonly html: string;
  /** Of the paper that the page was made for. */
  readonly widthMm: number;
  /** The least that is shown of the paper; absent for a roll. */
  readonly heightMm?: number;
  /** Names the page to a screen reader. */
  readonly label: string;
}
