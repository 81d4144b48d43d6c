import { useT } from '@/core/messages/useT';
import { useTallyTest } from '@/features/cashbank/tally/useTallyTest';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Group, Inset } from '../blocks/Group';

export function TallyTest() {
  const t = useT();
  const { available, busy, last, run } = useTallyTest();
  if (!available) return null;
  return (
    <Group>
      <Inset>
        <Button variant="secondary" icon="refresh" label={t('tally_test')} busy={busy} onPress={() => void run()} />
        <Text variant="caption">{t('tally_testHelp')}</Text>
        {last?.message && (
          <Note icon={last.ok ? 'check' : 'alert'} tone={last.ok ? 'success' : 'danger'}>
            {t(last.message, last.values ?? {})}
          </Note>
        )}
      </Inset>
    </Group>
  );
}
