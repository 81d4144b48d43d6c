import { type Href, useRouter } from 'expo-router';
import { paths } from '@/core/navigation/paths';

/** Returns to the previous page. If there is none, because the page was opened by its address, goes to `otherwise`. */
export function useGoBack(otherwise: string = paths.dashboard): () => void {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace(otherwise as Href));
}
