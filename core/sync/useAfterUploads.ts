import { useEffect, useRef } from 'react';
import { useCompanyScope } from '../company/companyContext';

/**
 * Calls `onUploaded` after each upload that ended without an error. It follows the status of the upload, not the number
 * of waiting changes: on a good network, that number is back at 0 before a query has noticed the change.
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
