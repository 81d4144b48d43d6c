import { Decimal } from '@/domain/money/decimal';

const sameValue = (a: unknown, b: unknown) => a === b || (a instanceof Decimal && b instanceof Decimal && a.eq(b));

const sameFields = (a: object, b: object, same: typeof sameValue) =>
  Object.keys({ ...a, ...b }).every((key) => same(Reflect.get(a, key), Reflect.get(b, key)));

/**
 * Compares props for `memo` around a row of a long list. A `row` that was read again is compared field by field, so it
 * is only rendered again if it has changed.
 */
export const sameRowProps = <Props extends { readonly row: object }>(last: Props, next: Props): boolean =>
  sameFields(last, next, (a, b) => a === b || (a === last.row && sameFields(last.row, next.row, sameValue)));
