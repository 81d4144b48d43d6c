/** Not needed on a phone: there the field loses the focus only after the tap, so nothing moves under the finger. */
export const useSteady = <Value>(value: Value): Value => value;
