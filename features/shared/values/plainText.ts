/** Prepares a name or search text for comparison: case and surrounding spaces are ignored. */
export const plainText = (text: string): string => text.trim().toLowerCase();
