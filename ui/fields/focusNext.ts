/** A phone's keyboard closes on its return key, and the thumb goes on. */
export const focusNext: ((event: { readonly target: unknown }) => void) | undefined = undefined;
