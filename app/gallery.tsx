import { NotFoundScreen } from '@/screens/root/NotFoundScreen';

// The bundler replaces `__DEV__`, so that a released app does not contain the gallery's code, and shows "not found"
// here.
const Gallery = __DEV__ ? require('@/ui/gallery/GalleryPage').GalleryPage : NotFoundScreen;

/** Shows the UI components in their various states, for developers. */
export default function GalleryRoute() {
  return <Gallery />;
}
