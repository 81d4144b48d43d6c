import { plainText } from './xml';

export interface XmlElement {
  readonly name: string;
  readonly parent: XmlElement | null;
  /** The attributes as they are written in the file. Use `attributeOf` to read one. */
  readonly attributes: string;
  text: string;
}

const TAG = /<(\/?)([\w:.-]+)((?:\s+[\w:.-]+\s*=\s*(?:"[^"]*"|'[^']*')){0,64})\s*(\/?)>/y;
const ATTRIBUTE = /([\w:.-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

/**
 * Parts of a document that contain no tags. DOCTYPE declarations are not supported, so no document can declare
 * entities.
 */
const verbatim = [
  { start: '<?', end: '?>', isText: false },
  { start: '<!--', end: '-->', isText: false },
  { start: '<![CDATA[', end: ']]>', isText: true },
] as const;

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const LAST_CODE_POINT = 0x10ffff;

const unescaped = (text: string) =>
  text.replace(/&(amp|lt|gt|quot|apos|#\d{1,7}|#x[\da-fA-F]{1,6});/g, (_, name: string) => {
    const code = Number(name.replace('#', '0'));
    return signs[name] ?? (code <= LAST_CODE_POINT ? String.fromCodePoint(code) : '');
  });

export function attributeOf({ attributes }: XmlElement, name: string): string {
  const found = [...attributes.matchAll(ATTRIBUTE)].find(([, key]) => key === name);
  return plainText(unescaped(found?.[2] ?? found?.[3] ?? ''));
}

/**
 * Reads all elements of a document in order, the root first. Gives null if it is not one well-formed document. A
 * standard parser cannot be used, since it refuses the references to control characters that Tally writes.
 */
export function readXml(source: string): XmlElement[] | null {
  const elements: XmlElement[] = [];
  let openElement: XmlElement | null = null;
  let at = 0;
  while (at < source.length) {
    const next = source.indexOf('<', at);
    const text = source.slice(at, next < 0 ? undefined : next);
    if (openElement) openElement.text += unescaped(text);
    else if (text.trim() !== '') return null;
    if (next < 0) break;

    const marks = verbatim.find(({ start }) => source.startsWith(start, next));
    if (marks) {
      const end = source.indexOf(marks.end, next + marks.start.length);
      if (end < 0) return null;
      if (openElement && marks.isText) openElement.text += source.slice(next + marks.start.length, end);
      at = end + marks.end.length;
      continue;
    }

    TAG.lastIndex = next;
    const [tag, closes, name = '', attributes = '', empty] = TAG.exec(source) ?? [];
    if (!tag) return null;
    at = next + tag.length;
    if (closes) {
      if (openElement?.name !== name) return null;
      openElement = openElement.parent;
    } else {
      if (!openElement && elements.length > 0) return null;
      const opened: XmlElement = { name, parent: openElement, attributes, text: '' };
      elements.push(opened);
      if (!empty) openElement = opened;
    }
  }
  return openElement === null && elements.length > 0 ? elements : null;
}
