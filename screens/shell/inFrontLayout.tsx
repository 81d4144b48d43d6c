import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { InFrontContext } from '@/core/navigation/inFront';

function InFront({ children }: { readonly children: ReactNode }) {
  return <InFrontContext value={useIsFocused()}>{children}</InFrontContext>;
}

/** Stands around each screen of a navigator, so that the screen's queries rest while nobody looks at it. */
export const inFrontLayout = ({ children }: { readonly children: ReactNode }) => <InFront>{children}</InFront>;
