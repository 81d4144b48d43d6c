/**
 * Builds a request path, and encodes each value in it. Refuses an empty value, `.` and `..`, since they could turn the
 * path into that of another call.
 */
export function apiPath(parts: TemplateStringsArray, ...values: string[]): string {
  return String.raw(
    { raw: parts },
    ...values.map((value) => {
      if (value === '' || value === '.' || value === '..') throw new RangeError(`"${value}" cannot stand in a path`);
      return encodeURIComponent(value);
    }),
  );
}

/** A query string of all values that are not empty, or an empty text if there are none. */
export function queryString(values: Readonly<Record<string, string | number | null | undefined>>): string {
  const given = Object.entries(values).filter(([, value]) => value !== undefined && value !== null && value !== '');
  if (given.length === 0) return '';
  return `?${given.map(([name, value]) => `${name}=${encodeURIComponent(value as string | number)}`).join('&')}`;
}
