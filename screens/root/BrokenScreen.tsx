import { useEffect } from 'react';
import { useErrorReporter } from '@/core/app/accessors';
import { describeError } from '@/core/app/describeError';
import { useT } from '@/core/messages/useT';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Screen } from '@/ui/page/Screen';
import { reportCrash } from './CrashReporter';

interface BrokenScreenProps {
  readonly error: Error;
  readonly retry: () => Promise<void>;
}

/** Shown in place of a page that threw an error while rendering. The rest of the app keeps working. */
export function BrokenScreen({ error, retry }: BrokenScreenProps) {
  const t = useT();
  const errors = useErrorReporter();
  const goBack = useGoBack();
  // The global handlers do not see an error that an error boundary has caught.
  useEffect(() => reportCrash(errors, error, true), [errors, error]);
  return (
    <Screen narrow>
      <EmptyState
        icon="alert"
        title={t('pageBroken')}
        body={`${t('pageBrokenBody')}\n\n${describeError(error).message}`}
        action={{ label: t('retry'), icon: 'refresh', onPress: () => void retry() }}
      />
      <Button variant="ghost" icon="arrow-left" label={t('back')} onPress={goBack} />
    </Screen>
  );
}
