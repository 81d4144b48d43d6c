/**
 * A path of the service with every value as one segment of it. An id that would change which path is meant (`..`, or
 * nothing at all) is refused, because the transport would quietly call something else.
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

/** A query string of the values that are given; nothing at all when none is. */
export function queryString(values: Readonly<Record<string, string | number | null | undefined>>): string {
  const given = Object.entries(values).filter(([, value]) => value !== undefined && value !== null && value !== '');
  if (given.length === 0) return '';
  return `?${given.map(([name, value]) => `${name}=${encodeURIComponent(value as string | number)}`).join('&')}`;
}
