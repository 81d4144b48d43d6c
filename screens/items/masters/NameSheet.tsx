import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { SaveRefusal } from '@/features/shared/editing/saveResult';
import { useAction } from '@/features/shared/editing/useAction';
import { OneNameSheet } from '../../shared/fields/OneNameSheet';

interface NameSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly label: string;
  readonly help: string;
  readonly initial: string;
  readonly onClose: () => void;
  /** Saves the name. Returns the error, or null on success. */
  readonly submit: (name: string) => Promise<SaveRefusal | null>;
}

function NameSheetOpen({ initial, submit, ...sheet }: Omit<NameSheetProps, 'open'>) {
  const t = useT();
  const [name, setName] = useState(initial);
  const [error, setError] = useState<SaveRefusal | null>(null);
  const { busy, run } = useAction(async () => setError(await submit(name)));
  const errorText = error ? t(error.message, error.values ?? {}) : undefined;
  return <OneNameSheet open {...sheet} name={name} error={errorText} busy={busy} onChange={setName} onSave={run} />;
}

/** Asks for one name. Each time it opens, it starts with `initial`. */
export function NameSheet({ open, ...sheet }: NameSheetProps) {
  return open ? <NameSheetOpen {...sheet} /> : null;
}
