import { useCallback, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { usePartiesHub } from '@/features/parties/list/usePartiesHub';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { CompanyHeader } from '@/ui/page/CompanyHeader';
import { Page } from '@/ui/page/Page';
import { PartyEditorModal } from './editor/PartyEditorScreen';
import { GroupsList } from './groups/GroupsList';
import { PartyActionsSheet } from './list/PartyActionsSheet';
import { PartyList } from './list/PartyList';
import { SortSheet } from './list/SortSheet';
import { LoyaltyTab } from './loyalty/LoyaltyTab';

/** The Parties tab, with the list of parties, their groups and their loyalty points. */
export function PartiesScreen() {
  const t = useT();
  const navigate = useNavigate();
  const hub = usePartiesHub({ navigate });
  const { tab, canManage, editor } = hub;
  const [sorting, setSorting] = useState(false);
  const [menuFor, setMenuFor] = useState<string | null>(null);
  const openParty = useCallback((id: string) => navigate(paths.partyEdit(id)), [navigate]);

  const header = (
    <>
      <CompanyHeader title={t('parties')} />
      <ChipRow label={t('parties')}>
        {hub.tabs.map(({ id, label, icon }) => (
          <Chip key={id} on={id === tab} label={t(label)} icon={icon} onPress={() => hub.setTab(id)} />
        ))}
      </ChipRow>
    </>
  );
  // Hidden on first use, when the empty list has a button for it.
  const showsAddButton = tab === 'parties' && canManage && !hub.isFirstUse;
  return (
    <Page header={header} fab={showsAddButton && { label: t('parties_new'), onPress: () => hub.openNew() }}>
      {tab === 'parties' && (
        <PartyList
          hub={hub}
          onSort={() => setSorting(true)}
          onOpen={openParty}
          onMenu={canManage ? setMenuFor : undefined}
        />
      )}
      {tab === 'groups' && <GroupsList />}
      {tab === 'loyalty' && <LoyaltyTab onSetup={() => navigate(paths.loyaltySetup)} />}
      {sorting && <SortSheet hub={hub} onClose={() => setSorting(false)} />}
      <PartyActionsSheet id={menuFor} onClose={() => setMenuFor(null)} onEdit={hub.openEdit} />
      {/* The editor stays open even if the window has become narrow, so that typed values are not lost. */}
      {editor && <PartyEditorModal key={editor.id} target={editor} onClose={hub.closeEditor} onSaved={hub.onSaved} />}
    </Page>
  );
}
