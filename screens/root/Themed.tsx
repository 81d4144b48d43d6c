import type { ReactNode } from 'react';
import { useResolvedTheme } from '@/core/theme/accessors';
import { ThemeProvider } from '@/ui/ThemeProvider';

/** Gives everything below it the theme that user and device have chosen. */
export function Themed({ children }: { readonly children: ReactNode }) {
  const { mode, accent } = useResolvedTheme();
  return (
    <ThemeProvider mode={mode} accent={accent}>
      {children}
    </ThemeProvider>
  );
}
