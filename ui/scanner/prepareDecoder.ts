/** Not needed on a phone, which decodes barcodes itself. */
export const prepareDecoder = () => undefined;
