import { View } from 'react-native';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { Note } from '@/ui/text/Note';

/** An error that belongs to no single field. Like a field's error, it is scrolled to after a refused save. */
export function ErrorText({ children }: { readonly children: string }) {
  return (
    <View ref={useErrorMark(true)}>
      <Note icon="alert" tone="danger">
        {children}
      </Note>
    </View>
  );
}
