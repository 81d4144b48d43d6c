import { Redirect } from 'expo-router';

// Read by the bundler: a released app has neither the page nor its code. The variable builds them in for measuring.
const Gallery =
  __DEV__ || process.env.EXPO_PUBLIC_GALLERY === '1' ? require('@/ui/gallery/GalleryPage').GalleryPage : null;

/** Every control of the kit in every state, for whoever works on the app's looks. */
export default function GalleryRoute() {
  return Gallery ? <Gallery /> : <Redirect href="/" />;
}
