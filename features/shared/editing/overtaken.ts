/**
 * The user's choices if a save was refused because the record, or another return of the same bill, has changed since
 * the form was filled.
 */
export interface Overtaken {
  /** Returns to the form with everything that was typed. */
  readonly keepTyped: () => void;
  /** Fills the form with the record as it is stored now. Everything that was typed is lost. */
  readonly openAfresh: () => Promise<void>;
}
