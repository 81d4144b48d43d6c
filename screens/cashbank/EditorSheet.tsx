/*
 * Wraps an editor's fields in a sheet with a save button and runs the save. The button and the
 * form's own save trigger run the same action, which calls `editor.save` and then either closes
 * the sheet or counts a refusal and may keep it as a banner. A failed read replaces the form with
 * a page that offers a retry.
 */
import { type ReactNode, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { type MessageId, type PlainMessageId, useT } from '@/core/messages/useT';
import { useCloseWhenGone } from '@/features/cashbank/useCloseWhenGone';
import type { CommandResult, UserMessage } from '@/features/shared/editing/saveResult';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { ReadFailed } from '@/ui/page/PageStates';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FormSheet } from '../shared/page/FormSheet';

interface EditorSheetProps {
  readonly title: string;
  readonly editor: {
    readonly isLoading?: boolean;
    readonly missing?: boolean;
    readonly readError?: unknown;
    readonly retry?: () => void;
    readonly save: () => Promise<CommandResult>;
  };
  /** If false, there is no save button. */
  readonly canSave: boolean;
  readonly saveLabel?: PlainMessageId;
  readonly savedMessage: PlainMessageId;
  readonly goneMessage?: PlainMessageId;
  /**
   * Chooses the refusals to show above the save button; the form shows all others. If absent, refusals appear in a
   * snackbar.
   */
  readonly inBanner?: (message: MessageId) => boolean;
  /** Shown before the save button. */
  readonly beside?: ReactNode;
  readonly onClose: () => void;
  readonly children?: ReactNode;
}

const footerStyles = themed(({ space }) => ({
  footer: { flex: 1, gap: space[3] },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  save: { flexGrow: 1 },
}));

/** A short form in a sheet. It closes once saved. If the save is refused, it stays open with the typed values. */
export function EditorSheet(props: EditorSheetProps) {
  const { title, editor, canSave, saveLabel = 'save', savedMessage, goneMessage, inBanner, onClose } = props;
  const styles = useStyles(footerStyles);
  const t = useT();
  // `times` grows with each refusal, so `FormSheet` gets a new number even when the same message
  // comes back twice. `banner` holds the refusal shown above the buttons, if one was picked.
  const [refused, setRefused] = useState<{ times: number; banner?: UserMessage }>({ times: 0 });
  // An editor without `missing` counts as present.
  useCloseWhenGone(editor.missing ?? false, onClose, goneMessage);

  const save = useAction(async () => {
    const result = await editor.save();
    if (result.ok) {
      Keyboard.dismiss();
      onClose();
      return { ok: true, message: savedMessage };
    }
    // A silent refusal is ruled out before its `message` is read. A refusal that isn't picked also
    // clears the banner of the attempt before.
    const banner = !result.silent && inBanner?.(result.message) ? result : undefined;
    setRefused(({ times }) => ({ times: times + 1, banner }));
    // With `inBanner` the message is left out of the result, since the banner or the form shows it
    // and a snackbar would repeat it.
    return inBanner ? { ok: false } : result;
  });

  // This needs both an error and a `retry`. The plain sheet has no footer, so nothing can be saved
  // over a record that couldn't be read.
  if (editor.readError && editor.retry) {
    return (
      <Sheet open title={title} onClose={onClose}>
        <ReadFailed error={editor.readError} retry={editor.retry} />
      </Sheet>
    );
  }

  const footer = canSave && (
    <View style={styles.footer}>
      {refused.banner && (
        <View accessibilityRole="alert">
          <Note icon="alert" tone="danger">
            {t(refused.banner.message, refused.banner.values ?? {})}
          </Note>
        </View>
      )}
      <View style={styles.buttons}>
        {props.beside}
        <Button
          variant="success"
          icon="save"
          label={t(saveLabel)}
          busy={save.busy}
          style={styles.save}
          onPress={() => void save.run()}
        />
      </View>
    </View>
  );
  // The form stays closed while the record loads, so no fields appear without their values.
  return (
    <FormSheet
      open={!editor.isLoading && !editor.missing}
      title={title}
      onSave={canSave ? () => void save.run() : undefined}
      onClose={onClose}
      footer={footer}
      busy={save.busy}
      refusals={refused.times}
      snackbar
    >
      {props.children}
    </FormSheet>
  );
}
