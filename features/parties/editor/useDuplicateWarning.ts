import { useEffect, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useInFront } from '@/core/navigation/inFront';
import type { PartyDuplicate } from '@/data/parties/partyRepository';

/** The search waits for a pause in typing. */
const TYPING_PAUSE_MS = 300;

/** Finds another party with the same phone number or GSTIN. This is only a warning, so a failed search is ignored. */
export function useDuplicateWarning(phone: string, gstin: string, exceptId: string | null): PartyDuplicate | null {
  const { companyId, repos } = useCompanyData();
  const inFront = useInFront();
  const [duplicate, setDuplicate] = useState<PartyDuplicate | null>(null);
  const blank = phone === '' && gstin === '';
  if (blank && duplicate) setDuplicate(null);

  useEffect(() => {
    if (blank || !inFront) return;
    let isCurrent = true;
    const timer = setTimeout(() => {
      repos.parties.findDuplicate({ companyId, phone, gstin, exceptId }).then(
        (found) => isCurrent && setDuplicate(found),
        () => {},
      );
    }, TYPING_PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [repos, companyId, phone, gstin, exceptId, blank, inFront]);

  return duplicate;
}
