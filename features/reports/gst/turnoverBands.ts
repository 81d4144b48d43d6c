export const turnoverBands = [
  { id: 'upto_5cr', label: 'gstErr_band_upto_5cr' },
  { id: 'above_5cr', label: 'gstErr_band_above_5cr' },
] as const;

export type TurnoverBand = (typeof turnoverBands)[number]['id'];

export const FIVE_CRORE_MINOR = 5_000_000_000n;

/** The turnover that is stored for a firm when only its band is known. Firms have no field for the band itself. */
export const BAND_MARKER = { upto_5cr: 0n, above_5cr: FIVE_CRORE_MINOR + 100n } as const;

export function turnoverBandOf(turnoverMinor: bigint | null): TurnoverBand | '' {
  if (turnoverMinor === null) return '';
  return turnoverMinor > FIVE_CRORE_MINOR ? 'above_5cr' : 'upto_5cr';
}

/** The turnover to store if the user chooses this band for a firm. A turnover that is already in the band stays. */
export const turnoverForBand = (band: TurnoverBand, turnoverMinor: bigint | null): bigint =>
  turnoverMinor !== null && turnoverBandOf(turnoverMinor) === band ? turnoverMinor : BAND_MARKER[band];
