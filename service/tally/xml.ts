/** Text is escaped where it is put in: only what `element` made goes in as it stands. */
export interface Xml {
  readonly xml: string;
}

type Content = Xml | string | false | readonly Content[];

// XML has no way to write most of these, and a name with a line break is another name to Tally.
const UNWRITABLE = /[\p{Cc}\p{Cs}\uFFFE\uFFFF]/gu;

export const plainText = (text: string): string => text.replace(UNWRITABLE, '').trim();

const entities: Readonly<Record<string, string>> = { '&': 'amp', '<': 'lt', '>': 'gt', '"': 'quot', "'": 'apos' };

const escaped = (text: string) => plainText(text).replace(/[&<>"']/g, (sign) => `&${entities[sign]};`);

function written(content: Content): string {
  if (content === false) return '';
  if (typeof content === 'string') return escaped(content);
  return 'xml' in content ? content.xml : content.map(written).join('');
}

/** A path such as "BODY/DESC" puts one element inside the other; the attributes are those of the last. */
export function element(path: string, content: Content, attributes: Readonly<Record<string, string>> = {}): Xml {
  const [name, ...inner] = path.split('/');
  if (inner.length > 0) return { xml: `<${name}>${element(inner.join('/'), content, attributes).xml}</${name}>` };
  const given = Object.entries(attributes).map(([key, value]) => ` ${key}="${escaped(value)}"`);
  return { xml: `<${name}${given.join('')}>${written(content)}</${name}>` };
}
