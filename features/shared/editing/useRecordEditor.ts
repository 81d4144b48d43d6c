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
  /** The state of all queries that fill the form or its lists of choices. */
  readonly read: ReadState;
  /** The form for the stored record. Null if there is no such record. */
  readonly stored: Form | null;
  readonly blank: Form;
  readonly check: (form: Form, filled: Form) => FieldErrors<Form>;
  /** Why the user may not change this record. Null if they may. */
  readonly refused: SaveRefusal | null;
}

const recordGone = refusal('parties_notFoundBody');

/** A small form for one record, with functions to save and delete it. */
export function useRecordEditor<Form extends object>(options: RecordEditorOptions<Form>) {
  const { id, read, stored, blank, check, refused } = options;
  // The form is filled only once, so everything must be loaded before. A part that was still missing would stay empty
  // in the form.
  const isLoaded = !read.isLoading && !read.error;
  const loaded = id === null ? blank : isLoaded ? stored : null;
  const formModel = useForm({ id: id ?? '', loaded, blank, check });
  const { form, ready, baseline } = formModel;
  const [removing, setRemoving] = useState(false);
  const { run } = useSave(id);
  const missing = id !== null && isLoaded && stored === null && !removing;

  return {
    /**
     * The values that the form's screen needs. Hooks that use this one, e.g. `useAccountEditor`, return these values
     * together with their own.
     */
    state: {
      isNew: id === null,
      isLoading: !ready,
      /** The record was deleted, or never existed. The form has to close. */
      missing,
      /** The error if the record or a list of choices could not be read. It is shown in place of the form. */
      readError: read.error,
      retry: read.retry,
      form,
      set: formModel.set,
      error: formModel.errorOf,
    },
    update: formModel.update,
    changeControl: formModel.changeControl,
    reset: formModel.reset,

    /**
     * Saves the form. `store` writes the record. Its parameter `filled` is the form as it was loaded or last saved, so
     * that `store` can write only the changed fields.
     */
    save<Written extends { readonly id: string }>(
      store: (id: string | null, filled: Form) => Promise<Written>,
    ): Promise<SaveResult<Written>> {
      async function write(into: string | null): Promise<SaveResult<Written>> {
        if (missing) return recordGone;
        if (!ready) return silentRefusal;
        const invalid = formModel.attempt();
        if (refused) return refused;
        if (invalid) return { ok: false, message: invalid, silent: true };
        const written = await store(into, baseline);
        formModel.saved();
        return { ok: true, ...written };
      }
      return run({ write });
    },

    async remove(erase: (id: string) => Promise<void>, messageOf: MessageOf): Promise<CommandResult> {
      if (refused) return refused;
      if (id === null) return refusal('err_unknown');
      if (missing) return recordGone;
      if (!ready) return silentRefusal;
      async function write(): Promise<SaveResult> {
        await erase(id ?? '');
        return { ok: true, id: id ?? '' };
      }
      // A record that the user deletes here must not be reported as missing.
      setRemoving(true);
      const result = await run({ write, failed: (error) => saveFailure(error, messageOf) });
      setRemoving(result.ok);
      return result;
    },
  };
}
