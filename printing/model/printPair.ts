export interface PrintPair {
  readonly label: string;
  readonly value: string;
}
