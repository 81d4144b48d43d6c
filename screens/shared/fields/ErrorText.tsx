import { View } from 'react-native';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { Note } from '@/ui/text/Note';

/**
 * An error in a note of its own, rather than in the frame of a field. Like a field's error, it is scrolled to after a
 * refused save.
 */
export function ErrorText({ children }: { readonly children: string }) {
  return (
    <View ref={useErrorMark(true)}>
      <Note icon="alert" tone="danger">
        {children}
      </Note>
    </View>
  );
}
