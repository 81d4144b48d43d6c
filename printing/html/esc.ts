const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** A text as it may stand between tags or in a quoted attribute. */
export const esc = (text: string): string => text.replace(/[&<>"']/g, (sign) => entities[sign] ?? sign);
