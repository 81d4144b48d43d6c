import { useState } from 'react';
import type { ReadState } from '@/core/company/useRepoQuery';
import {
  type CommandResult,
  type MessageOf,
  refusal,
  type SaveRefusal,
  type SaveResult,
  saveFailure,
  silentRefusal,
} from './saveResult';
import { type FieldErrors, useForm } from './useForm';
import { useSave } from './useSave';

interface RecordEditorOptions<Form> {
  /** Null for a new record. */
  readonly id: string | null;
  /** All that the form is filled from, and the choices that it offers. */
  readonly read: ReadState;
  /** The stored record as a form; null when there is none. */
  readonly stored: Form | null;
  readonly blank: Form;
  readonly check: (form: Form, filled: Form) => FieldErrors<Form>;
  /** Why this user may not write this record. */
  readonly refused: SaveRefusal | null;
}

const gone = refusal('parties_notFoundBody');

/** A short editor of one record: a form filled once, one write at a time, and no write into what is gone. */
export function useRecordEditor<Form extends object>(options: RecordEditorOptions<Form>) {
  const { id, read, stored, blank, check, refused } = options;
  // A form filled from half a read would, once saved, take back what could not be read.
  const answered = !read.isLoading && !read.error;
  const loaded = id === null ? blank : answered ? stored : null;
  const typed = useForm({ id: id ?? '', loaded, blank, check });
  const { form, ready, baseline } = typed;
  const [removing, setRemoving] = useState(false);
  const { run } = useSave(id);
  const missing = id !== null && answered && stored === null && !removing;

  return {
    /** For the view model to hand on. */
    state: {
      isNew: id === null,
      isLoading: !ready,
      /** The record is deleted, or never was: the sheet has to close. */
      missing,
      /** Choices that could not be read must not pass for none. What was typed is there again after a retry. */
      readError: read.error,
      retry: read.retry,
      form,
      set: typed.set,
      error: typed.errorOf,
    },
    update: typed.update,
    turn: typed.turn,
    /** Begins again with this form. */
    reset: typed.reset,

    /**
     * `store` is given the id to write to, which a new record has from its first save on, and the form as it was filled:
     * only what differs from that is the user's to change.
     */
    save<Written extends { readonly id: string }>(
      store: (id: string | null, filled: Form) => Promise<Written>,
    ): Promise<SaveResult<Written>> {
      async function write(into: string | null): Promise<SaveResult<Written>> {
        if (missing) return gone;
        if (!ready) return silentRefusal;
        const invalid = typed.attempt();
        if (refused) return refused;
        if (invalid) return { ok: false, message: invalid, silent: true };
        const written = await store(into, baseline);
        typed.saved();
        return { ok: true, ...written };
      }
      return run({ write });
    },

    async remove(erase: (id: string) => Promise<void>, messageOf: MessageOf): Promise<CommandResult> {
      if (refused) return refused;
      if (id === null) return refusal('err_unknown');
      if (missing) return gone;
      if (!ready) return silentRefusal;
      async function write(): Promise<SaveResult> {
        await erase(id ?? '');
        return { ok: true, id: id ?? '' };
      }
      // What the user deletes here has not gone missing.
      setRemoving(true);
      const result = await run({ write, failed: (error) => saveFailure(error, messageOf) });
      setRemoving(result.ok);
      return result;
    },
  };
}
