import { inflate } from './inflate';

const RGBA = 6;
const BMP_HEAD = 54;
const LETTERS_AT_ONCE = 4096;
/** How long `onWhite` computes before it pauses, so that the app can respond to taps. */
const SLICE_MS = 8;

function* pixelsOf(png: Uint8Array, width: number, height: number): Generator<void, Uint8Array> {
  const view = new DataView(png.buffer);
  const packed = new Uint8Array(png.length);
  let size = 0;
  for (let at = 8; at + 12 <= png.length; at += view.getUint32(at) + 12) {
    if (String.fromCharCode(...png.subarray(at + 4, at + 8)) !== 'IDAT') continue;
    packed.set(png.subarray(at + 8, at + 8 + view.getUint32(at)), size);
    size += view.getUint32(at);
  }

  // Each line begins with its filter type. The other bytes are differences from the values that `predict` gives.
  const stride = width * 4;
  const lines = yield* inflate(packed.subarray(0, size), (stride + 1) * height);
  const pixels = new Uint8Array(stride * height);
  for (let line = 0; line < height; line++) {
    const kind = lines[line * (stride + 1)];
    for (let place = 0, at = line * stride; place < stride; place++, at++) {
      const left = place < 4 ? 0 : (pixels[at - 4] ?? 0);
      const above = line === 0 ? 0 : (pixels[at - stride] ?? 0);
      const corner = place < 4 || line === 0 ? 0 : (pixels[at - stride - 4] ?? 0);
      pixels[at] = (lines[at + line + 1] ?? 0) + predict(kind, left, above, corner);
    }
    yield;
  }
  return pixels;
}

function predict(kind: number | undefined, left: number, above: number, corner: number): number {
  if (kind === 1) return left;
  if (kind === 2) return above;
  if (kind === 3) return (left + above) >> 1;
  if (kind !== 4) return 0;
  const [toLeft, toAbove, toCorner] = [
    Math.abs(above - corner),
    Math.abs(left - corner),
    Math.abs(left + above - 2 * corner),
  ];
  if (toLeft <= toAbove && toLeft <= toCorner) return left;
  return toAbove <= toCorner ? above : corner;
}

function* whitened(base64: string): Generator<void, string | null> {
  const text = atob(base64);
  const png = new Uint8Array(text.length);
  for (let at = 0; at < png.length; at++) {
    png[at] = text.charCodeAt(at);
    if (at % LETTERS_AT_ONCE === 0) yield;
  }
  const [depth, colours, , , interlaced] = png.subarray(24, 29);
  if (depth !== 8 || colours !== RGBA || interlaced) return null;
  const header = new DataView(png.buffer);
  const [width, height] = [header.getUint32(16), header.getUint32(20)];
  const pixels = yield* pixelsOf(png, width, height);

  // A BMP file stores the bottom line first. The bytes of a pixel are blue, green, red, and each line is filled up to a
  // multiple of 4 bytes.
  const stride = (width * 3 + 3) & ~3;
  const bmp = new Uint8Array(BMP_HEAD + stride * height);
  const view = new DataView(bmp.buffer);
  bmp.set([0x42, 0x4d]);
  const ONE_PLANE_24_BITS = 0x18_0001;
  for (const [word, value] of [bmp.length, 0, BMP_HEAD, 40, width, height, ONE_PLANE_24_BITS].entries())
    view.setUint32(2 + word * 4, value, true);
  for (let line = 0; line < height; line++) {
    for (let place = 0; place < width; place++) {
      const from = (line * width + place) * 4;
      const opacity = (pixels[from + 3] ?? 0) / 255;
      const to = BMP_HEAD + (height - 1 - line) * stride + place * 3;
      for (let colour = 0; colour < 3; colour++)
        bmp[to + 2 - colour] = Math.round((pixels[from + colour] ?? 0) * opacity + 255 * (1 - opacity));
    }
    yield;
  }

  let letters = '';
  for (let at = 0; at < bmp.length; at += LETTERS_AT_ONCE) {
    letters += String.fromCharCode(...bmp.subarray(at, at + LETTERS_AT_ONCE));
    yield;
  }
  return btoa(letters);
}

/**
 * Draws a Base64 PNG on white, because a JPEG has no transparency. Returns a Base64 BMP, or null if the PNG is
 * interlaced or its pixels are not 8-bit RGBA.
 */
export async function onWhite(base64: string): Promise<string | null> {
  const work = whitened(base64);
  for (let pause = Date.now() + SLICE_MS; ; ) {
    const { done, value } = work.next();
    if (done) return value;
    if (Date.now() < pause) continue;
    await new Promise((next) => setTimeout(next));
    pause = Date.now() + SLICE_MS;
  }
}
