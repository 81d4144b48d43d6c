import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { InFrontContext } from '@/core/navigation/inFront';

function InFront({ children }: { readonly children: ReactNode }) {
  return <InFrontContext value={useIsFocused()}>{children}</InFrontContext>;
}

/** Wraps each page of a navigator. Pauses the page's queries while another page or tab is in front of it. */
export const inFrontLayout = ({ children }: { readonly children: ReactNode }) => <InFront>{children}</InFront>;
