import { View } from 'react-native';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { Note } from '@/ui/text/Note';

/** An error that belongs to no single field. A refused save scrolls to it all the same. */
export function ErrorText({ children }: { readonly children: string }) {
  return (
    <View ref={useErrorMark(true)}>
      <Note icon="alert" tone="danger">
        {children}
      </Note>
    </View>
  );
}
