import { joinBytes } from '../bytes/joinBytes';

export function encodeLatin1(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length);
  for (let at = 0; at < text.length; at += 1) {
    const code = text.charCodeAt(at);
    if (code > 0xff) {
      const hex = code.toString(16).toUpperCase().padStart(4, '0');
      throw new RangeError(`Character U+${hex} at ${at} is not Latin-1: "${text}"`);
    }
    bytes[at] = code;
  }
  return bytes;
}

/** Collects the bytes of a receipt and the text of its preview in the same pass. */
export class Emitter {
  readonly chunks: Uint8Array[] = [];
  length = 0;
  text = '';

  add(bytes: readonly number[]): void {
    this.raw(Uint8Array.from(bytes));
  }

  raw(bytes: Uint8Array): void {
    this.chunks.push(bytes);
    this.length += bytes.length;
  }

  textLine(text: string): void {
    this.raw(encodeLatin1(text));
    this.add([0x0a]);
    this.previewLine(text);
  }

  previewLine(text: string): void {
    this.text += `${text}\n`;
  }

  toBytes(): Uint8Array {
    return joinBytes(this.chunks);
  }
}
