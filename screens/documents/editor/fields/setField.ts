import type { EditorAction } from '@/features/documents/editor/reducer/editorAction';
import type { EditorState } from '@/features/documents/editor/state/editorState';

type TextFieldName = {
  [Field in keyof EditorState]: string extends EditorState[Field] ? Field : never;
}[keyof EditorState];

/** Gives the `onChangeText` callback that stores a text in a field of the document. */
export const setField = (dispatch: (action: EditorAction) => void, field: TextFieldName) => (value: string) =>
  dispatch({ type: 'set', field, value } as EditorAction);
