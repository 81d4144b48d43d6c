import { useEffect, useRef } from 'react';
import { useCompanyScope } from '../company/companyContext';

/**
 * Calls back whenever changes of this device have reached the service. The count of waiting changes would not do: on a good
 * network it is back at 0 before anybody has seen it rise.
 */
export function useAfterUploads(onUploaded: () => void): void {
  const { status } = useCompanyScope();
  const latest = useRef(onUploaded);
  latest.current = onUploaded;
  useEffect(() => {
    let was = status.get().dataFlowStatus.uploading;
    return status.subscribe(() => {
      const { uploading, uploadError } = status.get().dataFlowStatus;
      if (was && !uploading && !uploadError) latest.current();
      was = uploading;
    });
  }, [status]);
}
