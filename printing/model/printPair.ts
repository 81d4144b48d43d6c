export interface PrintPair {
  readonly label: string;
  readonly value: string;
}

/** A fact under its caption, as receipts and party blocks write it; nothing for a fact that is not there. */
export const captioned = (caption: string, value: string | null | undefined): string =>
  value ? `${caption}: ${value}` : '';

export const pairText = ({ label, value }: PrintPair): string => `${label}: ${value}`;

/** Keeps what is there of a list that was written with conditions. */
export const present = <Entry>(entries: readonly (Entry | false | null | undefined | '')[]): Entry[] =>
  entries.filter((entry): entry is Entry => Boolean(entry));
