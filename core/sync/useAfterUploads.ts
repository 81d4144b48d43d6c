import { useEffect, useRef } from 'react';
import { useCompanyScope } from '../company/companyContext';

/**
 * Calls `onUploaded` after each successful upload. Watching the number of waiting changes could miss a quick upload.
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
