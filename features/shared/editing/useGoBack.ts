import { type Href, useRouter } from 'expo-router';
import { paths } from '@/core/navigation/paths';

/** Leads to where the user came from. A page opened by its address has nothing behind it, and leads to `otherwise`. */
export function useGoBack(otherwise: string = paths.dashboard): () => void {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace(otherwise as Href));
}
