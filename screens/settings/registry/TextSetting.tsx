import { useT } from '@/core/messages/useT';
import type { SaveValue } from '@/features/settings/useAskedValue';
import { useSavedText } from '@/features/settings/useSavedText';
import { CalendarButton } from '@/ui/fields/CalendarButton';
import { DayInput } from '@/ui/fields/DayInput';
import { Input, type InputProps } from '@/ui/fields/Input';
import { Note } from '@/ui/text/Note';

interface TextSettingProps extends Pick<InputProps, 'multiline' | 'keyboardType' | 'autoCapitalize'> {
  readonly label: string;
  readonly value: string;
  readonly disabled: boolean;
  readonly save: SaveValue<string>;
  /** The text that an emptied box gets. */
  readonly blank?: string;
}

function useSettingField({ label, value, disabled, save, blank, ...input }: TextSettingProps) {
  const { text, type, commit: commitText, refused } = useSavedText(value, save);
  function commit() {
    if (blank !== undefined && text.trim() === '') type(blank);
    commitText();
  }
  // Uses `onBlur`, because a text field in a browser has no `onEndEditing`.
  return {
    ...input,
    accessibilityLabel: label,
    value: text,
    invalid: refused,
    editable: !disabled,
    onChangeText: type,
    onBlur: commit,
    ...(!input.multiline && { returnKeyType: 'done' as const, onSubmitEditing: commit }),
  };
}

/**
 * A text setting without a Save button. It is saved when the user leaves the field or the section. In a field with one
 * line, Enter also saves it.
 */
export function TextSetting(setting: TextSettingProps) {
  return <Input autoComplete="off" {...useSettingField(setting)} />;
}

/** Like `TextSetting`, for a date. A date picked from the calendar is saved at once. */
export function DaySetting(setting: TextSettingProps) {
  const t = useT();
  const field = useSettingField(setting);
  function pick(day: string) {
    field.onChangeText(day);
    field.onBlur();
  }
  const calendar = (
    <CalendarButton mode="day" value={field.value} label={setting.label} disabled={setting.disabled} onPick={pick} />
  );
  return (
    <>
      <DayInput {...field} button={calendar} />
      {field.invalid && (
        <Note icon="alert" tone="danger">
          {t('cf_errDate')}
        </Note>
      )}
    </>
  );
}
