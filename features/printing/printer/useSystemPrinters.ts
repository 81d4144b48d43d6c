import { useEffect, useState } from 'react';
import type { Platform } from '@/core/device/platform';

type SystemPrinters = readonly { readonly name: string }[];

/**
 * The printers that are installed on the system. Null until the system has answered, or if this platform has no such
 * list.
 */
export function useSystemPrinters({ print }: Platform): SystemPrinters | null {
  const [printers, setPrinters] = useState<SystemPrinters | null>(null);
  useEffect(() => {
    let isMounted = true;
    const showPrinters = (found: SystemPrinters) => isMounted && setPrinters(found);
    print?.printers?.().then(showPrinters, () => showPrinters([]));
    return () => {
      isMounted = false;
    };
  }, [print]);
  return printers;
}
