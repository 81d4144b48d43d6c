import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type RejectionResult, type RejectionRow, useRejections } from '@/core/sync/rejections';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { RowPlaceholder } from '@/ui/lists/RowPlaceholder';
import { Card } from '@/ui/page/Card';
import { ReadFailed } from '@/ui/page/PageStates';
import { Screen } from '@/ui/page/Screen';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { SnackbarHost } from '@/ui/sheets/SnackbarHost';
import { snackbar } from '@/ui/sheets/snackbar';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { BackButton } from '../shared/page/BackButton';
import { RejectionCard } from './RejectionCard';

const screenStyles = themed(() => ({
  page: { flex: 1 },
}));

interface DiscardSheetProps {
  readonly row: RejectionRow | null;
  readonly onDiscard: (row: RejectionRow) => void;
  readonly onClose: () => void;
}

function DiscardSheet({ row, onDiscard, onClose }: DiscardSheetProps) {
  const t = useT();
  if (!row) return null;
  return (
    <Sheet
      open
      title={t('rej_discardTitle', { doc: row.title })}
      onClose={onClose}
      footer={
        <SideBySide>
          <Button label={t('cancel')} variant="secondary" onPress={onClose} />
          <Button label={t('rejectionDiscard')} variant="danger" onPress={() => onDiscard(row)} />
        </SideBySide>
      }
    >
      <Text>{row.discardBody}</Text>
    </Sheet>
  );
}

/** The inbox of notices, e.g. about changes that the service refused. */
export function RejectionsScreen() {
  const styles = useStyles(screenStyles);
  const t = useT();
  const router = useRouter();
  const { items, away, count, countLabel, isLoading, error, retry, busyId, recreate, confirmDiscard } = useRejections();
  const [rowToDiscard, setRowToDiscard] = useState<RejectionRow | null>(null);

  async function showOutcome(action: Promise<RejectionResult>) {
    const result = await action;
    if (!result.ok) return snackbar.show(t(result.error.message), { tone: 'danger' });
    if (result.kind === 'recreated') router.push(result.path);
  }

  function discard(row: RejectionRow) {
    setRowToDiscard(null);
    void showOutcome(confirmDiscard(row));
  }

  return (
    <View style={styles.page}>
      <Screen
        top={<BackButton />}
        title={t('rejections')}
        subtitle={isLoading || items.some(({ informs }) => informs) ? undefined : t('rej_subtitle')}
      >
        {count > 0 && <StatusBadge tone="danger" icon="alert" label={countLabel} />}
        {isLoading && <RowPlaceholder first last />}
        {away.map(({ name, count }) => (
          <Note key={name} icon="clock" tone="info">
            {t('rej_away', { name, count })}
          </Note>
        ))}
        {Boolean(error) && <ReadFailed error={error} retry={retry} />}
        {!isLoading && !error && items.length === 0 && away.length === 0 && (
          <Card>
            <EmptyState icon="check" title={t('rej_allClear')} body={t('rej_allClearBody')} />
          </Card>
        )}
        {items.map((row) => (
          <RejectionCard
            key={row.id}
            row={row}
            busy={busyId === row.id}
            disabled={busyId !== null}
            onRecreate={() => void showOutcome(recreate(row))}
            onDiscard={() => (row.dismissOnly ? discard(row) : setRowToDiscard(row))}
          />
        ))}
      </Screen>
      <DiscardSheet row={rowToDiscard} onDiscard={discard} onClose={() => setRowToDiscard(null)} />
      <SnackbarHost />
    </View>
  );
}
