import { useState } from 'react';
import { oneAtATime } from '@/core/forms/oneAtATime';
import { afterCommit } from './afterCommit';
import { type SaveRefusal, type SaveResult, saveFailure, silentRefusal } from './saveResult';

type Stored<Saved> = Extract<Saved, { readonly ok: true }>;

interface SaveSteps<Saved extends SaveResult> {
  /** Validates and writes the record. `id` is null only until a new record is saved for the first time. */
  readonly write: (id: string | null) => Promise<Saved>;
  /** Runs after the record was stored, e.g. to leave the form. If it fails, the save still counts as successful. */
  readonly after?: (saved: Stored<Saved>) => unknown;
  /** Converts a thrown error to the result of the save. */
  readonly failed?: (error: unknown) => SaveRefusal;
}

/**
 * Creates the functions to save a form. Only one save runs at a time. If a new record is saved again, `write` gets its
 * id, so that the record is not created twice.
 */
export function createSave(onBusy?: (busy: boolean) => void) {
  const runExclusively = oneAtATime(onBusy);
  let createdId: string | null = null;

  async function run<Saved extends SaveResult>(id: string | null, steps: SaveSteps<Saved>) {
    const { write, after, failed = saveFailure } = steps;
    let result: Saved;
    try {
      result = await write(id ?? createdId);
    } catch (error) {
      return failed(error);
    }
    if (!result.ok) return result;
    const saved = result as Stored<Saved>;
    createdId = id === null ? saved.id : null;
    await afterCommit({ after: () => after?.(saved) });
    return result;
  }

  return {
    /** `id` is null for a new record. */
    run: async <Saved extends SaveResult>(id: string | null, steps: SaveSteps<Saved>): Promise<Saved | SaveRefusal> =>
      (await runExclusively(() => run(id, steps))) ?? silentRefusal,
    /** Call it when the form was emptied, so that the next save creates another record. */
    startAnother() {
      createdId = null;
    },
  };
}

/** Saves the record `id`, or a new one if `id` is null. */
export function useSave(id: string | null) {
  const [busy, setBusy] = useState(false);
  const [refusals, setRefusals] = useState(0);
  const [save] = useState(() => createSave(setBusy));
  return {
    busy,
    /** Counts the refused saves. After each one, the form scrolls to the first error. */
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
