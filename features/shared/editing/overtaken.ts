/** The user's choices after a refused save, if the stored data has changed since the form was filled. */
export interface Overtaken {
  /** Returns to the form with everything that was typed. */
  readonly keepTyped: () => void;
  /** Fills the form with the record as it is stored now. Everything that was typed is lost. */
  readonly openAfresh: () => Promise<void>;
}
