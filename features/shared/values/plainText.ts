/** A name or a search as it is compared: neither capitals nor the blanks around it count. */
export const plainText = (text: string): string => text.trim().toLowerCase();
