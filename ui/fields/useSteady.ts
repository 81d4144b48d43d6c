/** Returns the value at once. In a browser, `useSteady.web.ts` keeps the old value during a mouse click. */
export const useSteady = <Value>(value: Value): Value => value;
