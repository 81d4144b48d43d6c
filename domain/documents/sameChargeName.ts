/** Whether two charges, such as freight, are the same. Charges have no item id, so their names are compared. */
export const sameChargeName = (one: string, other: string): boolean =>
  one.trim().toLowerCase() === other.trim().toLowerCase();
