/** Whether this is the desktop app. Its first version called itself "electron". */
export const isDesktop = ({ kind }: { readonly kind: string }): boolean => kind === 'desktop' || kind === 'electron';
