/*
 * Lists keyboard shortcuts as one titled group per entry of `workingGroups`, each row showing its
 * keys as a badge.
 */
import { useT } from '@/core/messages/useT';
import { keyCaps, useKeyboardSettings } from '@/core/settings/useKeyboardSettings';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Divided, Group } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';

export function KeyboardSection() {
  const t = useT();
  const { workingGroups, mac } = useKeyboardSettings();
  // The inner `label` shadows the group's, so each row translates its own. With no groups the map
  // is empty and nothing renders.
  return workingGroups.map(({ group, label, items }) => (
    <Group key={group} title={t(label)}>
      <Divided>
        {items.map(({ id, label, keys }) => (
          <SettingRow
            key={id}
            label={t(label)}
            control={<StatusBadge tone="neutral" label={keyCaps(keys, mac).join(' + ')} />}
          />
        ))}
      </Divided>
    </Group>
  ));
}
