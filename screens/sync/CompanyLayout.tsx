import { Stack, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { textOf } from '@/core/app/describeError';
import { CompanyDataProvider } from '@/core/company/provider';
import { isStorageFull } from '@/core/device/storageFull';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useProduct } from '@/core/products/productProvider';
import { billingModule } from '@/features/shell/billingModule';
import { ShellProvider } from '@/features/shell/useShell';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { snackbar } from '@/ui/sheets/snackbar';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { billingAssistantAnswers } from '../assistant/answers/billingAssistantAnswers';
import { PhoneAssistant } from '../assistant/overlay/PhoneAssistant';
import { companyPageLayout } from '../shell/pageLayout';
import { useNewSaleKey } from '../shell/useNewSaleKey';
import { FirstSyncScreen } from './FirstSyncScreen';
import { RefusalNews } from './RefusalNews';
import { RemovedBar } from './RemovedBar';

const layoutStyles = themed(({ colors }) => ({
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.bg },
}));

const noAnswers = {};

function Opening() {
  const { colors } = useTheme();
  return (
    <View style={useStyles(layoutStyles).centred}>
      <ActivityIndicator size="large" color={colors.primary} />
    </View>
  );
}

/** Time between attempts to open the database while the device's storage is full: the user may be freeing space. */
const RETRY_MS = 10_000;

/** Shown if the company's database can't be opened. The user can try again, or open another company. */
function ClosedBooks({ error, retry }: { readonly error: unknown; readonly retry: () => void }) {
  const t = useT();
  const router = useRouter();
  const isFull = isStorageFull(error);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each failed attempt passes a new `error`
  useEffect(() => {
    if (!isFull) return;
    const timer = setTimeout(retry, RETRY_MS);
    return () => clearTimeout(timer);
  }, [error]);
  return (
    <View role="main" style={useStyles(layoutStyles).centred}>
      <EmptyState
        icon="alert"
        title={t('err_localDb')}
        body={isFull ? t('firstSync_full') : error instanceof Error ? error.message : textOf(error)}
        action={{ label: t('reloadApp'), icon: 'refresh', onPress: retry }}
      />
      <Button
        variant="ghost"
        icon="building"
        label={t('switchCompany')}
        onPress={() => router.replace(paths.companies)}
      />
    </View>
  );
}

/** The company's pages, and what works only while its database is open, e.g. the shortcut for a new bill. */
export function CompanyScreens() {
  const { colors } = useTheme();
  // Hides the message on unmount: an undo button in it would write to the closed database.
  useEffect(() => snackbar.hide, []);
  useNewSaleKey();
  return (
    <Stack
      screenLayout={companyPageLayout}
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.bg } }}
    />
  );
}

/** Opens a company's database, and provides it to all of the company's pages. */
export function CompanyLayout() {
  const answers = useProduct().modules.includes(billingModule.id) ? billingAssistantAnswers : noAnswers;
  return (
    <CompanyDataProvider
      opening={<Opening />}
      failed={(error, retry) => <ClosedBooks error={error} retry={retry} />}
      firstSync={(progress) => <FirstSyncScreen p={progress} />}
    >
      <ShellProvider>
        <PhoneAssistant answers={answers}>
          <CompanyScreens />
        </PhoneAssistant>
        <RefusalNews />
        <RemovedBar />
      </ShellProvider>
    </CompanyDataProvider>
  );
}
