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

/** Stands in for a page that failed while it was drawn, so that the rest of the app goes on. */
export function BrokenScreen({ error, retry }: BrokenScreenProps) {
  const t = useT();
  const errors = useErrorReporter();
  const goBack = useGoBack();
  // Nobody else hears of an error that was caught.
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
