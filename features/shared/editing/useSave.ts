import { useState } from 'react';
import { oneAtATime } from '@/core/forms/oneAtATime';
import { afterCommit } from './afterCommit';
import { type SaveRefusal, type SaveResult, saveFailure, silentRefusal } from './saveResult';

type Stored<Saved> = Extract<Saved, { readonly ok: true }>;

interface SaveSteps<Saved extends SaveResult> {
  /** Checks and writes. It is given the id to write to, which a new record has from its first save on. */
  readonly write: (id: string | null) => Promise<Saved>;
  /** What follows a stored record, such as leaving the form. It cannot turn the save into a failure. */
  readonly after?: (saved: Stored<Saved>) => unknown;
  /** Gives what a thrown error is told as. */
  readonly failed?: (error: unknown) => SaveRefusal;
}

/**
 * The save of one form: one at a time however fast it is pressed, one record however often, and a failure loses nothing.
 * Editors that keep their session in a store use it directly, others by `useSave`.
 */
export function createSave(onBusy?: (busy: boolean) => void) {
  const alone = oneAtATime(onBusy);
  let madeId: string | null = null;

  async function run<Saved extends SaveResult>(id: string | null, steps: SaveSteps<Saved>) {
    const { write, after, failed = saveFailure } = steps;
    let result: Saved;
    try {
      result = await write(id ?? madeId);
    } catch (error) {
      return failed(error);
    }
    if (!result.ok) return result;
    const saved = result as Stored<Saved>;
    madeId = id === null ? saved.id : null;
    await afterCommit({ after: () => after?.(saved) });
    return result;
  }

  return {
    /** `id` is null for a new record. */
    run: async <Saved extends SaveResult>(id: string | null, steps: SaveSteps<Saved>): Promise<Saved | SaveRefusal> =>
      (await alone(() => run(id, steps))) ?? silentRefusal,
    /** The form is blank again: its next save makes another record. */
    startAnother() {
      madeId = null;
    },
  };
}

/** The save of the record `id`, or of a new one. */
export function useSave(id: string | null) {
  const [busy, setBusy] = useState(false);
  const [refusals, setRefusals] = useState(0);
  const [save] = useState(() => createSave(setBusy));
  return {
    busy,
    /** How many saves of this form were refused: each one brings the first error into view. */
    refusals,
    async run<Saved extends SaveResult>(steps: SaveSteps<Saved>) {
      const result = await save.run(id, steps);
      if (!result.ok) setRefusals((count) => count + 1);
      return result;
    },
    startAnother() {
      save.startAnother();
      setRefusals(0);
    },
  };
}
