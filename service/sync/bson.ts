type BsonValue = string | number | boolean | readonly BsonValue[] | { readonly [name: string]: BsonValue };

/**
 * Encodes a document as BSON, the format that the sync client prefers. A first download takes a third less time than
 * with JSON lines, in which each row is a JSON text within a JSON text.
 */
export function bson(document: object): Uint8Array {
  const writer = new Writer();
  writer.document(document as Record<string, BsonValue>);
  return writer.bytes();
}

const type = { text: 0x02, document: 0x03, list: 0x04, flag: 0x08, integer: 0x12 };

class Writer {
  private buffer = Buffer.allocUnsafe(64 * 1024);
  private size = 0;

  bytes() {
    return this.buffer.subarray(0, this.size);
  }

  document(document: Readonly<Record<string, BsonValue>>) {
    const start = this.size;
    this.size += 4;
    for (const name in document) this.element(name, document[name] as BsonValue);
    this.byte(0);
    this.buffer.writeInt32LE(this.size - start, start);
  }

  private element(name: string, value: BsonValue) {
    if (typeof value === 'string') {
      this.name(type.text, name);
      const start = this.size;
      this.size += 4;
      this.text(value);
      this.buffer.writeInt32LE(this.size - start - 4, start);
    } else if (typeof value === 'number') {
      this.name(type.integer, name);
      this.room(8);
      this.size = this.buffer.writeBigInt64LE(BigInt(value), this.size);
    } else if (typeof value === 'boolean') {
      this.name(type.flag, name);
      this.byte(value ? 1 : 0);
    } else {
      this.name(Array.isArray(value) ? type.list : type.document, name);
      this.document(value as Readonly<Record<string, BsonValue>>);
    }
  }

  private name(kind: number, name: string) {
    this.byte(kind);
    this.text(name);
  }

  /**
   * Writes a text and a zero byte. `room` reserves 8 bytes more, enough for the length field of a value that follows.
   */
  private text(text: string) {
    this.room(text.length * 3 + 1);
    this.size += this.buffer.write(text, this.size);
    this.byte(0);
  }

  private byte(byte: number) {
    this.room(1);
    this.size = this.buffer.writeUInt8(byte, this.size);
  }

  private room(bytes: number) {
    const needed = this.size + bytes + 8;
    if (needed <= this.buffer.length) return;
    const larger = Buffer.allocUnsafe(needed * 2);
    this.buffer.copy(larger, 0, 0, this.size);
    this.buffer = larger;
  }
}
