/** A charge beside the goods, such as freight, has no id: it is known by its name. */
export const sameChargeName = (one: string, other: string): boolean =>
  one.trim().toLowerCase() === other.trim().toLowerCase();
