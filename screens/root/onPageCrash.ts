/** Does nothing on a phone, where `CrashReporter` uses the global error handler instead. */
export const onPageCrash: (report: (error: unknown) => void) => () => void = () => () => {};
