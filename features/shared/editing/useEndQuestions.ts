import { useState } from 'react';
import type { PlainMessageId } from '@/core/messages/useT';
import { useEndNotes } from './useEndNotes';

/** The reason for cancelling a document or payment is cut to this length. */
export const CANCEL_REASON_MAX = 200;

type Ending = 'cancel' | 'delete';

interface Refused {
  readonly ok: false;
  readonly message: PlainMessageId;
}

/**
 * The questions before a stored record is cancelled or deleted. Cancelling needs a reason. The question stays open if
 * the record can't be cancelled or deleted.
 */
export function useEndQuestions<Target extends { readonly id: string }>(mayEnd: (target: Target) => boolean) {
  const [asked, setAsked] = useState<{ readonly ending: Ending; readonly target: Target } | null>(null);
  const [reason, setReason] = useState('');
  const [failed, setFailed] = useState<PlainMessageId | null>(null);
  const effects = useEndNotes(asked?.target.id ?? null);

  function question<Result extends { readonly ok: boolean }>(
    ending: Ending,
    end: (target: Target, reason: string) => Promise<Result>,
  ) {
    const target = asked?.ending === ending ? asked.target : null;
    return {
      open: target !== null,
      target,
      failed,
      /** What else changes when the record ends. */
      effects,
      /** Opens the question for a record. Returns false if the user may not cancel or delete it. */
      openFor(next: Target): boolean {
        if (!mayEnd(next)) return false;
        setAsked({ ending, target: next });
        setReason('');
        setFailed(null);
        return true;
      },
      close: () => setAsked(null),
      async submit(): Promise<Result | Refused> {
        if (!target) return { ok: false, message: 'err_unknown' };
        const trimmedReason = reason.trim().slice(0, CANCEL_REASON_MAX);
        if (ending === 'cancel' && !trimmedReason) return { ok: false, message: 'sales_err_reasonRequired' };
        const result = await end(target, trimmedReason);
        if (result.ok) setAsked((now) => (now?.target === target ? null : now));
        return result;
      },
    };
  }

  const typed = { reason, setReason, reasonMax: CANCEL_REASON_MAX };
  return { typed, failed, setFailed, question };
}
