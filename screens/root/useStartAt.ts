import { type Href, useRouter } from 'expo-router';

/** Opens a page with nothing under it, so that going back never returns to what the app has just led away from. */
export function useStartAt() {
  const router = useRouter();
  return (page: Href) => {
    if (router.canDismiss()) router.dismissAll();
    // Takes the top page's place, unless it is the open company: replaced by itself, it would open all its books anew.
    router.dismissTo(page);
  };
}
