import { useEffect, useRef } from 'react';
import { useCompanyScope } from '../company/companyContext';

/**
 * Calls `onUploaded` whenever changes of this device have reached the service. It follows the status of the upload,
 * since on a good network the count of waiting changes is back at 0 before anybody has seen it rise.
 */
export function useAfterUploads(onUploaded: () => void): void {
  const { status } = useCompanyScope();
  const latest = useRef(onUploaded);
  latest.current = onUploaded;
  useEffect(() => {
    let wasUploading = status.get().dataFlowStatus.uploading;
    return status.subscribe(() => {
      const { uploading, uploadError } = status.get().dataFlowStatus;
      if (wasUploading && !uploading && !uploadError) latest.current();
      wasUploading = uploading;
    });
  }, [status]);
}
