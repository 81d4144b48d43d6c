/** A phone selects a field's text by itself, when it is asked to. */
export const selectText: ((field: unknown) => void) | undefined = undefined;
