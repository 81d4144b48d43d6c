/** Limits a number, such as one from a synced setting, which can be of any size. */
export const clamp = (value: number, least: number, most: number): number => Math.min(Math.max(value, least), most);
