import { type Href, useRouter } from 'expo-router';

/**
 * Opens a page and closes all others, so that Back can't return to a page that the user has finished with, such as
 * sign-in.
 */
export function useStartAt() {
  const router = useRouter();
  return (page: Href) => {
    if (router.canDismiss()) router.dismissAll();
    // Replaces the last remaining page. If the old and the new page both belong to the open company, the company's
    // layout stays mounted, and its database stays open.
    router.dismissTo(page);
  };
}
