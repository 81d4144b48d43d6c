export interface PrintPair {
  readonly label: string;
  readonly value: string;
}

/** "Caption: value". Empty if there is no value. */
export const captioned = (caption: string, value: string | null | undefined): string =>
  value ? `${caption}: ${value}` : '';

export const pairText = ({ label, value }: PrintPair): string => `${label}: ${value}`;

/** Drops the absent entries of a list that is written with conditions, such as `[name, phone && phoneLine]`. */
export const present = <Entry>(entries: readonly (Entry | false | null | undefined | '')[]): Entry[] =>
  entries.filter((entry): entry is Entry => Boolean(entry));
