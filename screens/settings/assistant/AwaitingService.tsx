/*
 * Fills the place of content that depends on the service: a loading state first, then a note with
 * a retry button. The caller supplies the retry and decides what to do once an answer arrives.
 */
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { Unanswered } from '@/features/assistant/settings/credits';
import { Button } from '@/ui/controls/Button';
import { Loading } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';

interface AwaitingServiceProps {
  readonly status: Unanswered;
  /**
   * Used only for `offline`. Any other status except `loading` gets the same fixed text.
   */
  readonly offlineText: PlainMessageId;
  readonly retry: () => void;
}

/** Shown while the service has not answered, e.g. because the device is offline. */
export function AwaitingService({ status, offlineText, retry }: AwaitingServiceProps) {
  const t = useT();
  if (status === 'loading') return <Loading />;
  return (
    <>
      {status === 'offline' ? (
        <Note icon="cloud-off">{t(offlineText)}</Note>
      ) : (
        <Note icon="info">{t('aiSettings_unavailable')}</Note>
      )}
      <Button variant="secondary" icon="refresh" label={t('aiSettings_retry')} onPress={retry} />
    </>
  );
}
