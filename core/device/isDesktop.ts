/** Whether this is the desktop app. Its `kind` is "desktop" or "electron". */
export const isDesktop = ({ kind }: { readonly kind: string }): boolean => kind === 'desktop' || kind === 'electron';
