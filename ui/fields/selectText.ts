/** Not needed on a phone, where `selectTextOnFocus` works. */
export const selectText: ((field: unknown) => void) | undefined = undefined;
