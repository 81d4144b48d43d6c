type Together<Columns> = readonly (readonly (keyof Columns)[])[];

/** For a record with arbitrary column names, `Partial` would also allow undefined as a value. */
type Changed<Columns> = string extends keyof Columns ? Columns : Partial<Columns>;

const isSame = (one: unknown, other: unknown) =>
  Object.is(one, other) || (typeof one === 'object' && JSON.stringify(one) === JSON.stringify(other));

/**
 * Returns the columns that a save has to write: those that were changed since the form was filled. Another device may
 * have changed the other columns meanwhile, and writing them would undo its changes.
 *
 * `together` lists groups of columns that only make sense together, such as a price and whether it includes tax. If one
 * of them has changed, the whole group is written.
 */
export function changedColumns<Columns extends object>(
  filled: Columns,
  typed: Columns,
  together: Together<Columns> = [],
): Changed<Columns> {
  const columns = Object.keys(typed) as (keyof Columns)[];
  const changed = new Set(columns.filter((column) => !isSame(filled[column], typed[column])));
  const changedGroups = together.filter((group) => group.some((column) => changed.has(column))).flat();
  const written = columns.filter((column) => changed.has(column) || changedGroups.includes(column));
  return Object.fromEntries(written.map((column) => [column, typed[column]])) as Changed<Columns>;
}
