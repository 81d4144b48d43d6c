/** No printer answered at its address in the network. */
export class SilentPrinterError extends Error {}
