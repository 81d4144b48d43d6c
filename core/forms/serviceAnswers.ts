import { useEffect, useState } from 'react';
import { useApi } from '../app/accessors';

/** Whether new accounts can be created. Null while that is unknown. */
export function useSignupOpen(): boolean | null {
  const api = useApi();
  const [open, setOpen] = useState<boolean | null>(null);
  useEffect(() => {
    let isMounted = true;
    const answer = (value: boolean | null) => isMounted && setOpen(value);
    api.appConfig().then(
      ({ signupOpen }) => answer(signupOpen),
      () => answer(null),
    );
    return () => {
      isMounted = false;
    };
  }, [api]);
  return open;
}

/**
 * Returns the name of the organisation that a host name belongs to, or null. When `host` changes, the former
 * organisation's name stays until the new name is loaded.
 */
export function useSiteName(host: string): string | null {
  const api = useApi();
  const [name, setName] = useState<string | null>(null);
  useEffect(() => {
    if (!host) return;
    let isMounted = true;
    void api.siteName(host).then((answer) => isMounted && setName(answer));
    return () => {
      isMounted = false;
    };
  }, [api, host]);
  return name;
}
