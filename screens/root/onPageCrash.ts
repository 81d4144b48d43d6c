/** A phone has no page: its crashes all pass the global handler. */
export const onPageCrash: (report: (error: unknown) => void) => () => void = () => () => {};
