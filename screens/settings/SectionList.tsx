/*
 * Draws what the settings model has already filtered: groups of sections, then single settings
 * that match the search. It keeps no state of its own. Both kinds of row call `page.select` with a
 * section id, so a matching setting opens the section it belongs to.
 */
import { useT } from '@/core/messages/useT';
import type { SettingsScreenModel } from '@/core/settings/useSettingsScreen';
import { ListRow } from '@/ui/lists/ListRow';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Divided, Group } from './blocks/Group';
import { IconTile } from './blocks/IconTile';

/** The list of settings sections, by group. During a search, the matching settings are listed below the sections. */
export function SectionList({ page }: { readonly page: SettingsScreenModel }) {
  const t = useT();
  const chevron = <Icon name="chevron-right" size={18} color={useTheme().colors.textSubtle} />;
  // Without results the list is empty, and the lower group is left out with its title.
  const matches = page.results?.settings ?? [];
  // Returns before the matches are drawn, so they need at least one visible section. The message
  // quotes the trimmed query: ' tax ' appears as 'tax'.
  if (page.visibleSections.length === 0)
    return <Text variant="muted">{t('settings_noResults', { query: page.search.trim() })}</Text>;
  // A section is marked as selected only in the split view, where the list stays visible beside
  // it.
  return (
    <>
      {page.visibleGroups.map((group) => (
        <Group key={group.id} title={t(group.label)}>
          <Divided>
            {group.sections.map(({ id, label, description, icon }) => (
              <ListRow
                key={id}
                title={t(label)}
                titleLines={2}
                subtitle={t(description)}
                subtitleLines={2}
                left={<IconTile icon={icon} />}
                right={chevron}
                selected={page.split && id === page.activeId}
                onPress={() => page.select(id)}
              />
            ))}
          </Divided>
        </Group>
      ))}
      {matches.length > 0 && (
        <Group title={t('settings_results')}>
          <Divided>
            {matches.map(({ key, label, section, sectionId }) => (
              <ListRow
                key={key}
                title={t(label)}
                titleLines={2}
                subtitle={t(section)}
                right={chevron}
                onPress={() => page.select(sectionId)}
              />
            ))}
          </Divided>
        </Group>
      )}
    </>
  );
}
