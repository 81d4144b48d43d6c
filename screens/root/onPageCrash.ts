/** Does nothing on a phone, where the global handler reports all crashes. */
export const onPageCrash: (report: (error: unknown) => void) => () => void = () => () => {};
