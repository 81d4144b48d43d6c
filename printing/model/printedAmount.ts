const rupeeSign = /₹\s?/g;

/** Writes "Rs" for the rupee sign, which receipt printers do not have. */
export const rs = (text: string): string => text.replace(rupeeSign, 'Rs ');

export const noRupee = (text: string): string => text.replace(rupeeSign, '');

/** Whether a printed amount is zero. The company's settings decide if zero is written "₹0.00", "0.00" or "0". */
export const isZeroAmount = (text: string): boolean => /^-?0(\.0+)?$/.test(noRupee(text).replaceAll(',', '').trim());

/** Whether an amount is present and not zero. */
export const hasAmount = (text: string | null | undefined): text is string => !!text && !isZeroAmount(text);

/** Adds "%" to a tax rate. An exempt line has a word in place of the rate, which stays as it is. */
export const percentText = (rate: string): string => (/\d$/.test(rate) ? `${rate}%` : rate);
