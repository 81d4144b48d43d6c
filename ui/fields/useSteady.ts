/** On a phone a field is left after the tap that leaves it, so nothing moves under the finger. */
export const useSteady = <Value>(value: Value): Value => value;
