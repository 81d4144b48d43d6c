const rupeeSign = /₹\s?/g;

/** Receipt printers have no rupee sign. */
export const rs = (text: string): string => text.replace(rupeeSign, 'Rs ');

export const noRupee = (text: string): string => text.replace(rupeeSign, '');

/** Zero is written "0.00" or "0", with or without its signs, as the company has set it. */
export const isZeroAmount = (text: string): boolean => /^-?0(\.0+)?$/.test(noRupee(text).replaceAll(',', '').trim());

/** Neither absent nor zero. */
export const hasAmount = (text: string | null | undefined): text is string => !!text && !isZeroAmount(text);

/** A tax in percent. An exempt line has a word there instead. */
export const percentText = (rate: string): string => (/\d$/.test(rate) ? `${rate}%` : rate);
