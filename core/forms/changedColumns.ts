type Together<Columns> = readonly (readonly (keyof Columns)[])[];

/** A record of any columns stays one: what is not written is absent from it, not undefined. */
type Changed<Columns> = string extends keyof Columns ? Columns : Partial<Columns>;

const same = (one: unknown, other: unknown) =>
  Object.is(one, other) || (typeof one === 'object' && JSON.stringify(one) === JSON.stringify(other));

/**
 * What a save has to write: the columns in which the form as it is differs from the form as it was filled. A column that
 * its user left alone may have been changed on another device meanwhile, and writing it would take that back.
 *
 * `together` lists columns that mean something only with each other, such as a price and whether it includes tax. One of
 * them takes the others along.
 */
export function changedColumns<Columns extends object>(
  filled: Columns,
  typed: Columns,
  together: Together<Columns> = [],
): Changed<Columns> {
  const columns = Object.keys(typed) as (keyof Columns)[];
  const changed = new Set(columns.filter((column) => !same(filled[column], typed[column])));
  const taken = together.filter((group) => group.some((column) => changed.has(column))).flat();
  const written = columns.filter((column) => changed.has(column) || taken.includes(column));
  return Object.fromEntries(written.map((column) => [column, typed[column]])) as Changed<Columns>;
}
