import { useCallback, useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { Item } from '@/data/items/item';
import type { ActionSheetProps } from '@/ui/sheets/ActionSheet';
import { afterCommit } from '../../shared/editing/afterCommit';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { useItemActions } from './useItemActions';

interface OpenMenu {
  readonly item: Item;
  readonly onEdit: () => void;
  readonly adjustable: boolean;
}

export type ItemCommands = ReturnType<typeof useItemCommands>;

/** The actions on an item for menus and buttons, with a snackbar for their results. */
export function useItemCommands({ onDeleted }: { readonly onDeleted?: (id: string) => void } = {}) {
  const t = useT();
  const actions = useItemActions();
  const [opened, setOpened] = useState<OpenMenu | null>(null);
  const [asked, setAsked] = useState<{ readonly item: Item; readonly held: string } | null>(null);
  const { run, busy } = useAction((command: () => Promise<ActionResult>) => command());

  const duplicate = (item: Item) =>
    run(async () => {
      const result = await actions.duplicate(item);
      return result.ok ? { ...result, message: 'items_duplicated', values: { name: item.name } } : result;
    });

  const remove = (item: Item, isSure = false) =>
    run(async () => {
      const result = await actions.remove(item, isSure);
      const held = 'held' in result && result.held;
      setAsked(held ? { item, held } : null);
      if (!result.ok) return result;
      await afterCommit({ leave: () => onDeleted?.(item.id) });
      return { ...result, message: 'items_deletedNamed', values: { name: item.name } };
    });

  const setActive = (item: Item, active: boolean) =>
    run(async () => {
      const result = await actions.setActive(item, active);
      const message = active ? 'items_activated' : 'items_deactivated';
      return result.ok ? { ...result, message, values: { name: item.name } } : result;
    });

  const entriesOf = ({ item, onEdit, adjustable }: OpenMenu): ActionSheetProps['actions'] => [
    { label: t('editItem'), icon: 'edit', onPress: onEdit },
    actions.canDuplicate(item) && { label: t('duplicateItem'), icon: 'copy', onPress: () => duplicate(item) },
    adjustable && { label: t('adjustStock'), icon: 'boxes', onPress: () => actions.adjust.openFor(item) },
    { label: t('deleteItem'), icon: 'trash', danger: true, onPress: () => remove(item) },
    { label: t('cancel'), icon: 'x', onPress: () => setOpened(null) },
  ];

  return {
    actions,
    busy,
    duplicate,
    remove: (item: Item) => remove(item),
    setActive,
    menu: useCallback(
      (item: Item, onEdit: () => void, stockTracked: boolean, canAdjust = true) =>
        setOpened({ item, onEdit, adjustable: stockTracked && canAdjust }),
      [],
    ),
    /** Props of the `ActionSheet` with the item's menu. */
    menuSheet: {
      open: opened !== null,
      title: opened?.item.name ?? '',
      actions: opened ? entriesOf(opened) : [],
      onClose: () => setOpened(null),
    },
    /** Props of the question that is asked before an item with stock is deleted. Null while it is closed. */
    removal: asked && {
      ...asked,
      confirm: () => remove(asked.item, true),
      async deactivate() {
        const result = await setActive(asked.item, false);
        if (result?.ok) setAsked(null);
      },
      close: () => setAsked(null),
    },
  };
}
