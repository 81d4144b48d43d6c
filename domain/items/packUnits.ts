/**
 * Codes of units that are always a pack of smaller units. With other units, such as strip and tablet, the codes do not
 * tell which unit is the larger one.
 */
const packs: readonly string[] = ['BAG', 'BAL', 'BDL', 'BOX', 'CTN', 'DOZ', 'DRM', 'GRS'];

/**
 * Whether `unit` is a pack and `other` is not, like a bag and a kilo. Also true if `other` is empty, as for cartons of
 * goods that are counted without a unit.
 */
export const isPackOf = (unit: string, other: string): boolean => packs.includes(unit) && !packs.includes(other);
