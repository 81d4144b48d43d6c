import { useState } from 'react';
import { MessagesProvider } from '@/core/messages/provider';
import { accents, type ResolvedThemeMode } from '@/core/theme/tokens';
import { ThemeProvider } from '../ThemeProvider';
import { Gallery } from './Gallery';

export function GalleryPage() {
  const [mode] = useState<ResolvedThemeMode>('light');
  return (
    <MessagesProvider locale="en">
      <ThemeProvider mode={mode} accent={accents[0]}>
        <Gallery />
      </ThemeProvider>
    </MessagesProvider>
  );
}
