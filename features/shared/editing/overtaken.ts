/** What a user may do whose save was refused because another device has changed the record since it was opened. */
export interface Overtaken {
  /** Goes back to the form as it was typed. */
  readonly keepTyped: () => void;
  /** Fills the form with what is stored by now. What was typed goes. */
  readonly openAfresh: () => Promise<void>;
}
