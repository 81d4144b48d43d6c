import { View } from 'react-native';
import type { EndNotesRead } from '@/features/shared/editing/useEndNotes';
import { ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** In the question before a record is cancelled or deleted: the money, bills and points that change with it. */
export function EndNotes({ effects: { notes, error, retry } }: { readonly effects: EndNotesRead }) {
  const { space } = useTheme();
  if (error) return <ReadFailed error={error} retry={retry} />;
  if (notes.length === 0) return null;
  return (
    <View style={{ gap: space[2] }}>
      {notes.map(({ icon, text }) => (
        <Note key={text} icon={icon}>
          {text}
        </Note>
      ))}
    </View>
  );
}
