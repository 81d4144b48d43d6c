import { type Href, useRouter } from 'expo-router';

/**
 * Opens a page and closes all others, so that Back can't return to a page that the user has finished with, such as
 * sign-in.
 */
export function useStartAt() {
  const router = useRouter();
  return (page: Href) => {
    if (router.canDismiss()) router.dismissAll();
    // Replaces the last remaining page. Between two pages of the open company, its database stays open.
    router.dismissTo(page);
  };
}
