/**
 * Returns the value at once. Only a browser has to hold it back during a mouse click (see `useSteady.web.ts`). On a
 * phone, a field loses the focus only after the tap, so nothing moves under the finger.
 */
export const useSteady = <Value>(value: Value): Value => value;
