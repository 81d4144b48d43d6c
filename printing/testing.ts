const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'", nbsp: ' ' };

/** The visible text of an HTML page, on one line. */
export const readText = (html: string): string =>
  html
    .replace(/<head>.*<\/head>/s, '')
    .replace(/<[^>]*>/g, ' ')
    .replace(/&(\w+|#39);/g, (entity, name) => signs[name] ?? entity)
    .replace(/\s+/g, ' ')
    .trim();

/** The cells of the page's first table with this CSS class. */
export function readRows(html: string, className: string): string[][] {
  const [table = ''] = new RegExp(`<table class="${className}\\b.*?</table>`, 's').exec(html) ?? [];
  return (table.match(/<tr.*?<\/tr>/gs) ?? []).map((row) =>
    (row.match(/<t[dh][ >].*?<\/t[dh]>/gs) ?? []).map(readText),
  );
}
