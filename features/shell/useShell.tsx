import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { useProduct } from '@/core/products/productProvider';
import type { ShellModel } from '@/core/shell/shellModel';
import { withRejections } from '@/core/shell/shellNav';
import { type ShellOptions, useShell as useCoreShell } from '@/core/shell/useShell';
import { useRejectedCount } from '@/core/sync/syncIndicator';
import { billingModule, useBillingModule } from './billingModule';

const ShellContext = createContext<ShellModel | null>(null);

function useOwnShell(): ShellModel {
  const { modules } = useProduct();
  const billing = useBillingModule();
  const active = useMemo(() => (modules.includes(billingModule.id) ? [billing] : []), [modules, billing]);
  // Counted here, where the query runs on as long as the company is open: each page would otherwise start it again.
  const { count: rejections } = useRejectedCount();
  return useCoreShell({ rejections }, active);
}

/** Computes the shell's data once for the company, and shares it with every `useShell` below this provider. */
export function ShellProvider({ children }: { readonly children?: ReactNode }) {
  return <ShellContext value={useOwnShell()}>{children}</ShellContext>;
}

export function useShell({ rejections = 0 }: ShellOptions = {}): ShellModel {
  const shared = useContext(ShellContext);
  // biome-ignore lint/correctness/useHookAtTopLevel: a mounted component never moves into or out of a provider
  const shell = shared ?? useOwnShell();
  return useMemo(
    () => (rejections === 0 ? shell : { ...shell, nav: withRejections(shell.nav, rejections) }),
    [shell, rejections],
  );
}
