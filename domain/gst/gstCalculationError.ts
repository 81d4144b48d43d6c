/** The editor recognises two of these messages by their words, and shows the others as they are. */
export class GstCalculationError extends Error {
  override name = 'GstCalculationError';
}
