/*
 * Turns a listed document of any type into a dated row, taking the party and amount from the texts
 * object and passing the type-specific parts through unchanged.
 */
import { useT } from '@/core/messages/useT';
import type { DocRowTexts, ListedDocument } from '@/features/documents/list/rowTexts';
import { DatedRow, type DatedRowProps } from '../../shared/lists/DatedRow';

export interface DocRowProps {
  readonly row: ListedDocument;
  readonly texts: DocRowTexts;
  readonly first: boolean;
  readonly last: boolean;
  /**
   * Gets only the id, while a long press gets the whole row.
   */
  readonly onPress: (id: string) => void;
  readonly onLongPress: (row: ListedDocument) => void;
}

type DocRowLineProps = DocRowProps & Pick<DatedRowProps, 'statusText' | 'captions' | 'status' | 'below'>;

/** A row in the list of any type of document. */
export function DocRowLine({ row, texts, onPress, onLongPress, ...line }: DocRowLineProps) {
  const t = useT();
  // The fallback is a message key, translated only when text is null or undefined; an empty text
  // would be shown as it is.
  const { text, fallback } = texts.partyOf(row);
  return (
    <DatedRow
      {...line}
      date={row.docDate}
      party={text ?? t(fallback)}
      number={row.number}
      amount={texts.amountOf(row)}
      cancelled={row.status === 'cancelled'}
      onPress={() => onPress(row.id)}
      onLongPress={() => onLongPress(row)}
    />
  );
}
