/** A browser tells of its keys before they reach a box. */
export const useBoxKeys: typeof import('./useBoxKeys').useBoxKeys = () => ({});
