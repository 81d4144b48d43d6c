import type { ReactNode } from 'react';
import { OptionBlock, type SheetOption } from './OptionBlock';
import { Sheet } from './Sheet';

export interface SheetAction extends Omit<SheetOption, 'value'> {
  readonly onPress: () => void;
}

export interface ActionSheetProps {
  readonly open: boolean;
  readonly title: string;
  /** Leave out actions that are not possible now: write `can.edit && {…}`. */
  readonly actions: readonly (SheetAction | false | null | undefined)[];
  readonly onClose: () => void;
  /** Drawn above the actions. */
  readonly children?: ReactNode;
}

/** The menu of a row or a page. It closes before it runs the chosen action. */
export function ActionSheet({ open, title, actions, onClose, children }: ActionSheetProps) {
  const offered = actions.filter((action) => !!action);
  const choose = (value: string) => {
    onClose();
    offered[Number(value)]?.onPress();
  };
  return (
    <Sheet open={open} title={title} onClose={onClose}>
      {children}
      {offered.length > 0 && (
        <OptionBlock
          options={offered.map((action, index) => ({ ...action, value: String(index) }))}
          row={({ value }) => ({ accessibilityRole: 'button', onPress: () => choose(value) })}
        />
      )}
    </Sheet>
  );
}
