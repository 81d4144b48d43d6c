/** Android's file systems take 255 bytes, and a Hindi letter has three. */
const MAX_LETTERS = 80;

/** A name that stays in the folder given: bill numbers have slashes, and names of parties anything. */
export function safeFileName(name: string): string {
  const plain = name.replace(/[\p{Cc}\\/:*?"<>|]+/gu, '_').replace(/^[.\s]+|[.\s]+$/g, '');
  const [extension = ''] = /\.\w{1,10}$/.exec(plain) ?? [];
  const base = [...plain.slice(0, plain.length - extension.length)].slice(0, MAX_LETTERS).join('');
  return `${base || 'file'}${extension}`;
}
