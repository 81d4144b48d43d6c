/** Whether a value is an object. `typeof` alone would also accept null and arrays. */
export const isJsonObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
