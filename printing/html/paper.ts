export const paperSize = { A4: 'A4', A5: 'A5', Letter: 'letter' } as const;

export type Paper = keyof typeof paperSize;
export type Orientation = 'portrait' | 'landscape';

const uprightMm = { A4: [210, 297], A5: [148, 210], Letter: [215.9, 279.4] } as const;

export function paperMm(paper: Paper, orientation: Orientation): { widthMm: number; heightMm: number } {
  const [short, long] = uprightMm[paper];
  return orientation === 'landscape' ? { widthMm: long, heightMm: short } : { widthMm: short, heightMm: long };
}

/**
 * The CSS for a page's paper. The second rule is for the Android app, which reads the size only in millimetres. The
 * empty margin boxes keep a browser from printing the date there.
 */
export function pageRules(paper: Paper, orientation: Orientation, margin: string): string {
  const { widthMm, heightMm } = paperMm(paper, orientation);
  return `@page{size:${paperSize[paper]} ${orientation};margin:${margin};@top-center{content:""}@bottom-center{content:""}}
@page{size:${widthMm}mm ${heightMm}mm}`;
}

/**
 * The font and colours that documents and reports share on full-size pages. Without `print-color-adjust`, browsers
 * print no backgrounds.
 */
export const PAGE_TYPE =
  'font-family:"Inter","Noto Sans","Segoe UI",Roboto,Arial,sans-serif;color:#111;' +
  '-webkit-print-color-adjust:exact;print-color-adjust:exact';
