/** Of others, such as a strip and its tablets, the code does not tell which is the larger. */
const packs: readonly string[] = ['BAG', 'BAL', 'BDL', 'BOX', 'CTN', 'DOZ', 'DRM', 'GRS'];

/** Whether one unit surely holds several of the other: a bag several kilos, and a carton several of what has no unit. */
export const isPackOf = (unit: string, other: string): boolean => packs.includes(unit) && !packs.includes(other);
