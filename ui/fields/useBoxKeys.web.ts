/** Not needed in a browser, where the page receives all key events itself. */
export const useBoxKeys: typeof import('./useBoxKeys').useBoxKeys = () => ({});
