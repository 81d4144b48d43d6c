import qrcode from 'qrcode-generator';

export interface QrMatrix {
  readonly size: number;
  /** Whether each module is dark, row by row from the top. */
  readonly dark: readonly boolean[];
}

/** The QR code of an ASCII text, such as a UPI link. */
export function qrMatrix(text: string): QrMatrix {
  const symbol = qrcode(0, 'M');
  symbol.addData(text, 'Byte');
  symbol.make();
  const size = symbol.getModuleCount();
  return {
    size,
    dark: Array.from({ length: size * size }, (_, at) => symbol.isDark(Math.floor(at / size), at % size)),
  };
}

/** A QR code as an SVG that fills its container. `quiet` is the blank margin, in modules. */
export function qrSvg(text: string, options: { readonly quiet?: number | null } = {}): string {
  const { size, dark } = qrMatrix(text);
  const quiet = options.quiet ?? 2;
  const side = size + 2 * quiet;
  const squares = dark.map((on, at) => (on ? `M${(at % size) + quiet} ${Math.floor(at / size) + quiet}h1v1h-1z` : ''));
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}" shape-rendering="crispEdges" role="img" aria-label="QR">` +
    `<rect width="${side}" height="${side}" fill="#fff"/><path d="${squares.join('')}" fill="#000"/></svg>`
  );
}
