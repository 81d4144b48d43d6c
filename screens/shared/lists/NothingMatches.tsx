import { type PlainMessageId, useT } from '@/core/messages/useT';
import { EmptyState } from '@/ui/lists/EmptyState';

interface NothingMatchesProps {
  readonly title?: PlainMessageId;
  readonly onClear: () => void;
}

/** Shown when the search and the filters hide all rows of a list. */
export function NothingMatches({ title = 'items_noMatches', onClear }: NothingMatchesProps) {
  const t = useT();
  const clear = { label: t('items_clearFilters'), icon: 'x', onPress: onClear } as const;
  return <EmptyState icon="search" title={t(title)} body={t('items_noMatchesBody')} action={clear} />;
}
