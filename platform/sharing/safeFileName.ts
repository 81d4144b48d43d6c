/** Maximum length without the extension. Android allows 255 bytes for a file name, and a Hindi letter takes three. */
const MAX_LETTERS = 80;

/**
 * Replaces characters that are not allowed in file names, so that a file cannot end up in another folder. Bill numbers
 * can contain slashes, and the names of parties can contain anything.
 */
export function safeFileName(name: string): string {
  const plain = name.replace(/[\p{Cc}\\/:*?"<>|]+/gu, '_').replace(/^[.\s]+|[.\s]+$/g, '');
  const [extension = ''] = /\.\w{1,10}$/.exec(plain) ?? [];
  const base = [...plain.slice(0, plain.length - extension.length)].slice(0, MAX_LETTERS).join('');
  return `${base || 'file'}${extension}`;
}
