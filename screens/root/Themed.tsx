import { type ReactNode, useEffect } from 'react';
import { useLocale } from '@/core/app/accessors';
import { useResolvedTheme } from '@/core/theme/accessors';
import { TapGuard } from '@/ui/sheets/TapGuard';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { setPageLanguage } from './pageLanguage';

/**
 * Provides the theme. The user or the device decides between light and dark, and the company has its own accent colour.
 */
export function Themed({ children }: { readonly children: ReactNode }) {
  const { mode, accent } = useResolvedTheme();
  const locale = useLocale();
  useEffect(() => setPageLanguage(locale), [locale]);
  return (
    <ThemeProvider mode={mode} accent={accent}>
      <TapGuard>{children}</TapGuard>
    </ThemeProvider>
  );
}
