/** A desktop shell, by its present name or the one that its first version gave itself. */
export const isDesktop = ({ kind }: { readonly kind: string }): boolean => kind === 'desktop' || kind === 'electron';
