/** Thrown if no printer answers at the network address. */
export class SilentPrinterError extends Error {}
