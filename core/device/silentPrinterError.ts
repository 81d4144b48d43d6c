/** No printer answered at its network address. */
export class SilentPrinterError extends Error {}
