// internal to this floor
import { useState } from 'react';
import { Button } from '../controls/Button';
import { Chip } from '../controls/Chip';
import { ChipRow } from '../controls/ChipRow';
import { FAB_ROOM } from '../controls/Fab';
import { SearchField } from '../fields/SearchField';
import { ListRow } from '../lists/ListRow';
import { Card } from '../page/Card';
import { Page } from '../page/Page';
import { PageBody } from '../page/PageBody';
import { PageHeader } from '../page/PageHeader';
import { Loading, NotAllowed, ReadFailed } from '../page/PageStates';
import { ActionSheet } from '../sheets/ActionSheet';
import { ConfirmSheet } from '../sheets/ConfirmSheet';
import { snackbar } from '../sheets/snackbar';
import { Fact } from '../text/Fact';
import type { Samples } from './samples';

const filters = ['all', 'unpaid', 'overdue', 'partial', 'paid', 'cancelled'] as const;

export function RecordPage({ texts }: { texts: Samples }) {
  const [search, setSearch] = useState('');
  const [sheet, setSheet] = useState<'menu' | 'question' | null>(null);
  const close = () => setSheet(null);
  const tell = () => snackbar.show(texts.failed, { tone: 'danger', detail: 'SQLITE_FULL' });
  const menu = <Button variant="ghost" icon="more" accessibilityLabel={texts.more} onPress={() => setSheet('menu')} />;
  return (
    <Page
      header={<PageHeader title={texts.company} subtitle={texts.subtitle} onBack={tell} actions={menu} />}
      fab={{ label: texts.newSale, onPress: tell }}
    >
      <PageBody bottom={FAB_ROOM}>
        <SearchField value={search} onChangeText={setSearch} placeholder={texts.search} />
        <ChipRow>
          {filters.map((filter) => (
            <Chip key={filter} on={filter === 'all'} label={texts[filter]} />
          ))}
        </ChipRow>
        <ListRow title={texts.company} subtitle={texts.more} onLongPress={() => setSheet('menu')} />
        <Card>
          <Fact label={texts.notes} value={texts.paragraph} />
          <Fact label={texts.phone} />
        </Card>
        <ReadFailed error={new Error('SQLITE_BUSY')} retry={tell} />
        <NotAllowed onBack={tell} />
        <Loading />
      </PageBody>
      <ActionSheet
        open={sheet === 'menu'}
        title={texts.company}
        onClose={close}
        actions={[
          { label: texts.share, icon: 'share', onPress: tell },
          { label: texts.delete, icon: 'trash', danger: true, onPress: () => setSheet('question') },
        ]}
      />
      <ConfirmSheet
        open={sheet === 'question'}
        title={texts.delete}
        body={texts.paragraph}
        confirmLabel={texts.delete}
        danger
        onConfirm={tell}
        onClose={close}
      />
    </Page>
  );
}
