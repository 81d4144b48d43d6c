import { type Href, useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback } from 'react';

/** A screen's path and query parameters. One given twice counts by its first value, an empty one as absent. */
export function useRouteParams(): Readonly<Record<string, string | undefined>> {
  const given = Object.entries(useLocalSearchParams());
  return Object.fromEntries(
    given.map(([name, value]) => [name, (Array.isArray(value) ? value[0] : value) || undefined]),
  );
}

/** The route of one record shows its page, or with "?edit=1" its editor. */
export function useRecordRoute(): { readonly id: string; readonly edit: boolean } {
  const { id = '', edit = '0' } = useRouteParams();
  return { id, edit: edit !== '0' };
}

/** Opens a path over this screen. */
export function useNavigate(): (path: string) => void {
  const router = useRouter();
  return useCallback((path) => router.push(path as Href), [router]);
}

/** Opens a path in this screen's place: going back from a saved record skips its finished editor. */
export function useReplace(): (path: string) => void {
  const router = useRouter();
  return (path) => router.replace(path as Href);
}
