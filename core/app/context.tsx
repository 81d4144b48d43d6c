import { QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { useStore } from 'zustand';
import type { Platform } from '../device/platform';
import { chooseLocale } from '../messages/locale';
import { MessagesProvider } from '../messages/provider';
import { CoreContext } from './coreContext';
import { createCoreServices } from './services';

export function CoreProvider({ platform, children }: { platform: Platform; children?: ReactNode }) {
  const [core] = useState(() => createCoreServices(platform));
  const preferred = useStore(core.prefs, (prefs) => prefs.locale);
  return (
    <CoreContext value={core}>
      <QueryClientProvider client={core.queryClient}>
        <MessagesProvider locale={chooseLocale(preferred, platform)}>{children}</MessagesProvider>
      </QueryClientProvider>
    </CoreContext>
  );
}
