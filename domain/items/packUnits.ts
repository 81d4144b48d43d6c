/**
 * Codes of units that are always a pack of smaller units. With other units, such as strip and tablet, the codes do not
 * tell which unit is the larger one.
 */
const packs: readonly string[] = ['BAG', 'BAL', 'BDL', 'BOX', 'CTN', 'DOZ', 'DRM', 'GRS'];

/** Units that hold several of the packs in `packsInBulk`: a tonne of cement is 20 bags. */
const bulk: readonly string[] = ['CBM', 'KLR', 'MTS', 'TON'];
const packsInBulk: readonly string[] = ['BAG', 'BOX', 'CTN', 'DRM'];

/** Other units that can be larger or smaller than a pack: a quintal may be two bags, and a bale may be two quintals. */
const packSized: readonly string[] = ['GGK', 'KME', 'QTL', 'TGM', 'THD'];

/**
 * Whether `unit` certainly holds several of `other`, like a bag of kilos or a tonne of bags. Also true for a pack if
 * `other` is empty, as for cartons of goods that are counted without a unit.
 */
export const isPackOf = (unit: string, other: string): boolean =>
  packs.includes(unit)
    ? ![...packs, ...bulk, ...packSized].includes(other)
    : bulk.includes(unit) && packsInBulk.includes(other);
