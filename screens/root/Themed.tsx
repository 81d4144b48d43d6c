import { type ReactNode, useEffect } from 'react';
import { Platform } from 'react-native';
import { useLocale } from '@/core/app/accessors';
import { useResolvedTheme } from '@/core/theme/accessors';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';

/** Gives everything below it the theme that user and device have chosen. */
export function Themed({ children }: { readonly children: ReactNode }) {
  const { mode, accent } = useResolvedTheme();
  const locale = useLocale();
  // Without it, a browser offers to translate the Hindi page, and screen readers spell it out.
  useEffect(() => {
    if (Platform.OS === 'web') document.documentElement.lang = locale;
  }, [locale]);
  return (
    <ThemeProvider mode={mode} accent={accent}>
      {children}
    </ThemeProvider>
  );
}
