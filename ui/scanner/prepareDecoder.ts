/** A phone reads codes by itself. */
export const prepareDecoder = () => undefined;
