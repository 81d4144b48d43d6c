import { NotFoundScreen } from '@/screens/root/NotFoundScreen';

// Read by the bundler: a released app has neither the page nor its code.
const Gallery = __DEV__ ? require('@/ui/gallery/GalleryPage').GalleryPage : NotFoundScreen;

/** Every control of the kit in every state, for whoever works on the app's looks. */
export default function GalleryRoute() {
  return <Gallery />;
}
