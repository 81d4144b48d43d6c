/*
 * Lists the godowns and leads to adding, editing and transferring. `GodownManagementScreen` calls
 * `useGodownManagement` once and shares the model: `Godowns` draws the list from it, and
 * `GodownSheet` receives its `editor`. A press on an add or edit button therefore only calls the
 * editor, and the sheet, which stands beside the page body, opens from the editor's state.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useLayoutClass } from '@/core/theme/accessors';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { type GodownRow, useGodownManagement } from '@/features/stock/godowns/useGodownManagement';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { ListRow } from '@/ui/lists/ListRow';
import { Card } from '@/ui/page/Card';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { ReadFailed } from '@/ui/page/PageStates';
import { Section } from '@/ui/page/Section';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../../shared/lists/RowCard';
import { GodownSheet } from './GodownSheet';

const screenStyles = themed(({ space }) => ({
  // On a phone the buttons can wrap into several lines. The buttons grow to fill their line, so that all lines are
  // equally wide.
  filling: { flexGrow: 1 },
  main: { gap: space[3] },
  name: { flexShrink: 1 },
  edit: { marginRight: -space[3] },
}));

/**
 * Rendered only once the model is loaded, free of errors and enabled. `canManage` and
 * `canTransfer` are independent: the first shows the add and edit buttons, the second the transfer
 * button and the list of transfers. The prop type is derived from the hook, so it follows changes
 * there.
 */
function Godowns({ model }: { readonly model: ReturnType<typeof useGodownManagement> }) {
  const styles = useStyles(screenStyles);
  const t = useT();
  const navigate = useNavigate();
  // False on wider layouts, which React Native accepts as "no style", so the buttons keep their
  // natural width there.
  const button = useLayoutClass() === 'compact' && styles.filling;
  const { main, rows, canManage, canTransfer, editor } = model;

  // A missing contact is replaced by a message, so its place in the subtitle stays filled, but an
  // empty location is dropped together with its separator. With a type, no contact and no
  // location, the subtitle has two parts and one dot. The edit button includes the godown's name
  // in its accessibility label, since otherwise all rows would announce the same words.
  const rowOf = ({ godown, typeLabel, contact, location }: GodownRow) => (
    <ListRow
      key={godown.id}
      title={godown.name}
      titleLines={2}
      subtitle={[t(typeLabel), contact || t('godown_noDash'), location].filter(Boolean).join(' · ')}
      subtitleLines={2}
      left={<Icon name="warehouse" />}
      right={
        canManage && (
          <Button
            variant="ghost"
            icon="edit"
            accessibilityLabel={`${t('godown_edit')} ${godown.name}`}
            style={styles.edit}
            onPress={() => editor.openEdit(godown)}
          />
        )
      }
    />
  );

  // The outer check avoids an empty `Wrap` for a user who may do neither. `main` gets a card of
  // its own with a lock badge, yet can still be edited. The empty state depends on `rows` alone,
  // so it can appear below that card.
  return (
    <>
      {(canManage || canTransfer) && (
        <Wrap>
          {canManage && <Button icon="plus" label={t('godown_add')} style={button} onPress={editor.openCreate} />}
          {canTransfer && (
            <>
              <Button
                variant="soft"
                icon="repeat"
                label={t('godown_transfer')}
                style={button}
                onPress={() => navigate(paths.stockTransferNew)}
              />
              <Button
                variant="ghost"
                icon="history"
                label={t('xferStock_listTitle')}
                style={button}
                onPress={() => navigate(paths.stockTransfers)}
              />
            </>
          )}
        </Wrap>
      )}
      {main && (
        <Card style={styles.main}>
          <Wrap>
            <Icon name="warehouse" />
            <Text variant="heading" style={styles.name}>
              {main.godown.name}
            </Text>
            <View>
              <StatusBadge tone="warning" icon="lock" label={t('godown_mainBadge')} />
            </View>
          </Wrap>
          <Text variant="caption">{t('godown_mainInfo')}</Text>
          {canManage && (
            <Wrap>
              <Button
                variant="soft"
                icon="edit"
                label={t('godown_edit')}
                onPress={() => editor.openEdit(main.godown)}
              />
            </Wrap>
          )}
        </Card>
      )}
      <Section title={t('godown_yourGodowns', { count: model.count })}>
        {rows.length > 0 ? (
          <RowCard>{rows.map(rowOf)}</RowCard>
        ) : (
          <EmptyState icon="warehouse" title={t('godown_empty')} body={t('godown_emptyBody')} />
        )}
      </Section>
    </>
  );
}

export function GodownManagementScreen() {
  const t = useT();
  const back = useGoBack(paths.items);
  const model = useGodownManagement();

  // The order of the checks matters. An error comes first, so that a failed read offers a retry
  // whatever the other flags say. Loading comes before `enabled`, so that the page does not claim
  // the feature is off before the answer is known.
  function body() {
    if (model.error) return <ReadFailed error={model.error} retry={model.retry} />;
    // Leaves only the body empty: the header and its back button are already there.
    if (model.loading) return null;
    if (!model.enabled) return <EmptyState icon="warehouse" title={t('godown_offTitle')} body={t('godown_offBody')} />;
    return <Godowns model={model} />;
  }

  // The sheet is outside `body()`, so it stays mounted when the body changes, for example from the
  // list to an error.
  return (
    <Page header={<PageHeader title={t('godown_manageTitle')} onBack={back} />}>
      <PageBody>{body()}</PageBody>
      <GodownSheet editor={model.editor} />
    </Page>
  );
}
