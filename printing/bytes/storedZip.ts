/*
 * Builds the archive in one pass over the entries. Each one adds its header and data to `pieces`
 * and a matching record to `directory`, which follows after all the data and before the end
 * record. `offset` counts the bytes so far, so that each record can point to its entry's header.
 */
import { joinBytes } from './joinBytes';

export interface ZipEntry {
  readonly name: string;
  readonly data: Uint8Array;
}

let crcTable: Int32Array | undefined;

function crc32(data: Uint8Array): number {
  crcTable ??= Int32Array.from({ length: 256 }, (_, byte) => {
    let value = byte;
    for (let bit = 0; bit < 8; bit += 1) value = value & 1 ? 0xedb88320 ^ (value >>> 1) : value >>> 1;
    return value;
  });
  let crc = -1;
  for (let at = 0; at < data.length; at += 1) crc = (crcTable[(crc ^ (data[at] ?? 0)) & 0xff] ?? 0) ^ (crc >>> 8);
  // `~` gives a signed number; `>>> 0` makes it unsigned.
  return ~crc >>> 0;
}

const u16 = (value: number) => [value & 0xff, (value >>> 8) & 0xff];
/**
 * Lowest byte first, as zip requires: 0x04034b50 becomes 50 4b 03 04.
 */
const u32 = (value: number) => [...u16(value), ...u16(value >>> 16)];
const zeros = (count: number) => new Array<number>(count).fill(0);

const ZIP_VERSION = u16(20);

/** A zip archive without compression and without file times. */
export function storedZip(entries: readonly ZipEntry[]): Uint8Array {
  const pieces: ArrayLike<number>[] = [];
  const directory: number[] = [];
  let offset = 0;
  for (const { name, data } of entries) {
    const nameBytes = new TextEncoder().encode(name);
    // The 8 zeros are the flags, method, time and date. The 2 zeros are the length of the extra field.
    const sizes = [...u32(data.length), ...u32(data.length), ...u16(nameBytes.length)];
    const facts = [...ZIP_VERSION, ...zeros(8), ...u32(crc32(data)), ...sizes, ...zeros(2)];
    const header = [...u32(0x04034b50), ...facts, ...nameBytes];
    // The 10 zeros are the comment length, disk number and attributes. `offset` must still be that
    // of this entry's header here.
    directory.push(...u32(0x02014b50), ...ZIP_VERSION, ...facts, ...zeros(10), ...u32(offset), ...nameBytes);
    pieces.push(header, data);
    offset += header.length + data.length;
  }
  const count = u16(entries.length);
  const end = [...u32(0x06054b50), ...zeros(4), ...count, ...count, ...u32(directory.length), ...u32(offset), 0, 0];
  return joinBytes([...pieces, directory, end]);
}
