import { type Href, useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback } from 'react';

/**
 * The path and query parameters of the current screen. If a parameter is given twice, the first value counts. An empty
 * parameter counts as absent.
 */
export function useRouteParams(): Readonly<Record<string, string | undefined>> {
  const params = Object.entries(useLocalSearchParams());
  return Object.fromEntries(
    params.map(([name, value]) => [name, (Array.isArray(value) ? value[0] : value) || undefined]),
  );
}

/** The parameters of a route that shows a record's page, or its editor if the address contains "?edit=1". */
export function useRecordRoute(): { readonly id: string; readonly edit: boolean } {
  const { id = '', edit = '0' } = useRouteParams();
  return { id, edit: edit !== '0' };
}

/** Opens a path on top of this screen. */
export function useNavigate(): (path: string) => void {
  const router = useRouter();
  return useCallback((path) => router.push(path as Href), [router]);
}

/**
 * Opens a path in place of this screen. For example, going back from a saved record must not lead to its finished
 * editor.
 */
export function useReplace(): (path: string) => void {
  const router = useRouter();
  return (path) => router.replace(path as Href);
}
