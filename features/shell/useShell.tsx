import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { useProduct } from '@/core/products/productProvider';
import type { ShellModel } from '@/core/shell/shellModel';
import { withRejections } from '@/core/shell/shellNav';
import { type ShellOptions, useShell as useCoreShell } from '@/core/shell/useShell';
import { billingModule, useBillingModule } from './billingModule';

const ShellContext = createContext<ShellModel | null>(null);

function useOwnShell(): ShellModel {
  const { modules } = useProduct();
  const billing = useBillingModule();
  const active = useMemo(() => (modules.includes(billingModule.id) ? [billing] : []), [modules, billing]);
  return useCoreShell({}, active);
}

/** Works the shell out once for the company, for all who ask `useShell` below it. */
export function ShellProvider({ children }: { readonly children?: ReactNode }) {
  return <ShellContext value={useOwnShell()}>{children}</ShellContext>;
}

export function useShell({ rejections = 0 }: ShellOptions = {}): ShellModel {
  const shared = useContext(ShellContext);
  // biome-ignore lint/correctness/useHookAtTopLevel: nothing moves in or out of a provider while it is drawn
  const shell = shared ?? useOwnShell();
  return useMemo(
    () => (rejections === 0 ? shell : { ...shell, nav: withRejections(shell.nav, rejections) }),
    [shell, rejections],
  );
}
