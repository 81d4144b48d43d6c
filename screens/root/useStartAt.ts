import { type Href, useRouter } from 'expo-router';

/**
 * Opens a page and closes all others, so that Back can't return to a page that the user has finished with, such as
 * sign-in.
 */
export function useStartAt() {
  const router = useRouter();
  return (page: Href) => {
    if (router.canDismiss()) router.dismissAll();
    // `dismissTo` and not `replace`, which could mount the pages of an open company again, and open its database a
    // second time.
    router.dismissTo(page);
  };
}
