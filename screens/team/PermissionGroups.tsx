/*
 * Renders a role's permissions as one block per group, with the group's own checkbox on top and
 * its permissions indented below. Ticks are read from `editor` and presses go back to it, so
 * nothing is stored here. The same view serves for reading and editing: in the mode "view" the
 * checkboxes are disabled and paler.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { permGroupLabelId, permLabelId, permNoteId } from '@/core/team/teamLabels';
import type { RolesModel } from '@/core/team/useRolesScreen';
import { Perm } from '@/domain/company/permissions';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';
import { Divided, Group } from '../settings/blocks/Group';
import { TeamRow, teamRowStyles } from './TeamRow';

/**
 * Translates a group's state into a value for `checked`. A group with only some of its permissions
 * set is "mixed", which is neither on nor off.
 */
const ticks = { none: false, some: 'mixed', all: true } as const;

/** The permissions of a role as checkboxes. A group's checkbox sets or clears all of its permissions. */
export function PermissionGroups({ roles: { groups, editor } }: { readonly roles: RolesModel }) {
  const styles = useStyles(teamRowStyles);
  const t = useT();
  const { space } = useTheme();
  const disabled = editor.mode === 'view';
  // Builds the props that turn a `TeamRow` into a checkbox. Spread into the row, they replace its
  // default role of a button. The visible box and the state for screen readers get the same
  // `checked`, so the two can't differ.
  const tick = (checked: boolean | 'mixed', indent = 0) =>
    ({
      accessibilityRole: 'checkbox',
      accessibilityState: { checked, disabled },
      disabled,
      before: (
        <View style={{ marginLeft: indent, opacity: disabled ? 0.6 : 1 }}>
          <TickBox ticked={checked} />
        </View>
      ),
    }) as const;
  return groups.map(({ key: group, permissions }) => (
    <Group key={group}>
      <Divided>
        <TeamRow {...tick(ticks[editor.groupState(group)])} onPress={() => editor.toggleGroup(group)}>
          <Text style={styles.title}>{t(permGroupLabelId(group))}</Text>
        </TeamRow>
        {permissions.map((key) => {
          // Without a draft, a permission counts as not set.
          const on = editor.draft?.permissions.has(key) ?? false;
          // A permission without a note id gets no second line. The label of `Perm.costView` is
          // passed in as `cost`, so that a note can name that permission in the same words as its
          // checkbox.
          const noteId = permNoteId(key);
          return (
            <TeamRow key={key} {...tick(on, space[5])} onPress={() => editor.toggle(key)}>
              <Text variant={on ? 'body' : 'muted'}>{t(permLabelId(key))}</Text>
              {noteId && (
                <Text variant="caption" style={styles.about}>
                  {t(noteId, { cost: t(permLabelId(Perm.costView)) })}
                </Text>
              )}
            </TeamRow>
          );
        })}
      </Divided>
    </Group>
  ));
}
