/**
 * XML that `element` has created, in which all texts are escaped. Plain strings are escaped when they are put into an
 * element.
 */
export interface Xml {
  readonly xml: string;
}

type Content = Xml | string | false | readonly Content[];

// Most of these characters cannot be written in XML, and a line break would make a different name in Tally.
const UNWRITABLE = /[\p{Cc}\p{Cs}\uFFFE\uFFFF]/gu;

export const plainText = (text: string): string => text.replace(UNWRITABLE, '').trim();

const entities: Readonly<Record<string, string>> = { '&': 'amp', '<': 'lt', '>': 'gt', '"': 'quot', "'": 'apos' };

const escaped = (text: string) => plainText(text).replace(/[&<>"']/g, (sign) => `&${entities[sign]};`);

function written(content: Content): string {
  if (content === false) return '';
  if (typeof content === 'string') return escaped(content);
  return 'xml' in content ? content.xml : content.map(written).join('');
}

/** Creates an element. A path such as "BODY/DESC" creates nested elements; the attributes go to the innermost one. */
export function element(path: string, content: Content, attributes: Readonly<Record<string, string>> = {}): Xml {
  const [name, ...inner] = path.split('/');
  if (inner.length > 0) return { xml: `<${name}>${element(inner.join('/'), content, attributes).xml}</${name}>` };
  const attributeTexts = Object.entries(attributes).map(([key, value]) => ` ${key}="${escaped(value)}"`);
  return { xml: `<${name}${attributeTexts.join('')}>${written(content)}</${name}>` };
}
