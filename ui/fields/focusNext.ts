/** Nothing to do on a phone: its return key closes the keyboard. */
export const focusNext: ((event: { readonly target: unknown }) => void) | undefined = undefined;
