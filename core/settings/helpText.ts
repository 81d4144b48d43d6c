/** Removes the simple Markdown of a help text. */
export const helpPlainText = (markdown: string): string =>
  markdown
    .replaceAll('\r', '')
    .replace(/!\[[^\]]*\]\([^)]*\)/g, '')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/(\*\*|__)(.+?)\1/g, '$2')
    .replace(/(^|[^*])\*(?!\s)([^*]+)\*/g, '$1$2')
    .replace(/^\s*[-*]\s+/gm, '• ')
    .replace(/^#+\s*/gm, '')
    .replace(/\n{3,}/g, '\n\n')
    .trim();

/** The first paragraph of a help text, on one line. */
export function helpSummary(markdown: string): string {
  const [first = ''] = helpPlainText(markdown).split(/\n\s*\n/);
  return first.replaceAll('\n', ' ').trim();
}
