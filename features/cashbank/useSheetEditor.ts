import { useRef, useState } from 'react';
import type { ReadState } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { RecordGoneError } from '@/data/store/liveRow';
import { type FieldErrors, useForm } from '../shared/editing/useForm';
import { attemptWrite, type WriteRefusal, type WriteResult } from './attemptWrite';

interface SheetEditorOptions<Form> {
  /** Null for a new record. */
  readonly id: string | null;
  /** All that the form is filled from, and the choices that it offers. */
  readonly read: ReadState;
  /** The stored record as a form; null when there is none. */
  readonly stored: Form | null;
  readonly blank: Form;
  readonly check: (form: Form) => FieldErrors<Form>;
  /** Why this user may not write this record. */
  readonly refusal: WriteRefusal | null;
}

type MessageOf = (error: unknown) => PlainMessageId | null;

const gone: WriteRefusal = { ok: false, message: 'parties_notFoundBody' };

/** What the small editors of this area share: a form filled once, one write at a time, and no write into what is gone. */
export function useSheetEditor<Form extends object>(options: SheetEditorOptions<Form>) {
  const { id, read, stored, blank, check, refusal } = options;
  // A form filled from half a read would, once saved, take back what could not be read.
  const answered = !read.isLoading && !read.error;
  const loaded = id === null ? blank : answered ? stored : null;
  const { form, ready, set, update, errorOf, attempt } = useForm({ id: id ?? '', loaded, blank, check });
  const [removing, setRemoving] = useState(false);
  const running = useRef(false);
  const savedId = useRef<string | null>(null);
  const missing = id !== null && answered && stored === null && !removing;

  async function write<Written extends object>(work: () => Promise<Written>, messageOf?: MessageOf) {
    running.current = true;
    const result = await attemptWrite<Written>(work, (error) =>
      error instanceof RecordGoneError ? 'parties_notFoundBody' : (messageOf?.(error) ?? null),
    );
    running.current = false;
    return result;
  }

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
      set,
      error: errorOf,
    },
    update,

    /** `store` is given the id to write to, which a new record has from its first save on. */
    async save<Written extends { readonly id: string }>(
      store: (id: string | null) => Promise<Written>,
      messageOf?: MessageOf,
    ): Promise<WriteResult<Written>> {
      if (missing) return gone;
      if (!ready || running.current) return { ok: false };
      const invalid = attempt();
      if (refusal) return refusal;
      if (invalid) return { ok: false };
      const result = await write(() => store(id ?? savedId.current), messageOf);
      if (result.ok) savedId.current = result.id;
      return result;
    },

    async remove(erase: (id: string) => Promise<void>, messageOf: MessageOf): Promise<WriteResult> {
      if (refusal) return refusal;
      if (id === null) return { ok: false, message: 'err_unknown' };
      if (missing) return gone;
      if (!ready || running.current) return { ok: false };
      // What the user deletes here has not gone missing.
      setRemoving(true);
      const result = await write(() => erase(id).then(() => ({})), messageOf);
      setRemoving(result.ok);
      return result;
    },
  };
}
