/*
 * Lists the bank accounts with a search field and opens the sheets to add, change or delete one. A
 * tap goes to the account's page; a long press opens a menu for users who may manage accounts. The
 * menu copies its row into the state of the editor or of the delete sheet, so each sheet has its
 * own target and the menu can close without clearing it.
 */
import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { BankAccountRow } from '@/features/cashbank/banks/useBankAccounts';
import { useBanksScreen } from '@/features/cashbank/banks/useBanksScreen';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List } from '@/ui/lists/List';
import { Page } from '@/ui/page/Page';
import { ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { ListHead } from '../../shared/lists/ListHead';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { BankEditorSheet } from './BankEditorSheet';
import { BankRow } from './BankRow';
import { DeleteBankSheet } from './DeleteBankSheet';

export interface BanksScreenProps {
  readonly top: ReactNode;
  readonly addOnOpen?: boolean;
}

export function BanksScreen({ top, addOnOpen = false }: BanksScreenProps) {
  const t = useT();
  const navigate = useNavigate();
  const { banks, isLoading, error, retry, canManage, empty, search, setSearch, remove } = useBanksScreen();
  // `addOnOpen` is read at mount alone, so a form that was closed doesn't come back on the next
  // render. Null means closed, and `{ id: null }` means a new account.
  const [edited, setEdited] = useState<{ id: string | null } | null>(addOnOpen ? { id: null } : null);
  const [menu, setMenu] = useState<BankAccountRow | null>(null);
  const [bankToDelete, setBankToDelete] = useState<BankAccountRow | null>(null);

  const searchField = (
    <ListHead>
      <SearchField value={search} onChangeText={setSearch} placeholder={t('bank_searchPlaceholder')} />
    </ListHead>
  );
  // `empty` separates having no accounts from a search that finds none; the second case offers to
  // clear the search. The list shows this only when there is neither an error nor a load in
  // progress. If `empty` is true, the search field is hidden as well.
  const none = empty ? (
    <EmptyState icon="landmark" title={t('nav_bankAccounts')} body={t('bank_empty')} />
  ) : (
    <NothingMatches onClear={() => setSearch('')} />
  );

  // The right to manage is checked at the editor sheet too, not just at the add button and the
  // long press, because `addOnOpen` fills `edited` without looking at it.
  return (
    <Page header={top} fab={canManage && { label: t('bank_add'), onPress: () => setEdited({ id: null }) }}>
      <List
        listKey="banks"
        total={banks.length}
        rowAt={(index) => banks[index] ?? null}
        renderRow={(bank, place) => (
          <BankRow
            b={bank}
            place={place}
            onPress={() => navigate(paths.bankView(bank.id))}
            onLongPress={canManage ? () => setMenu(bank) : undefined}
          />
        )}
        header={empty ? null : searchField}
        empty={error ? <ReadFailed error={error} retry={retry} /> : isLoading ? null : none}
        bottom={FAB_ROOM}
      />
      <ActionSheet
        open={menu !== null}
        title={menu?.name ?? ''}
        actions={[
          { label: t('bank_viewEdit'), icon: 'edit', onPress: () => setEdited(menu) },
          { label: t('delete'), icon: 'trash', danger: true, onPress: () => setBankToDelete(menu) },
        ]}
        onClose={() => setMenu(null)}
      />
      <DeleteBankSheet bank={bankToDelete} remove={remove} onClose={() => setBankToDelete(null)} />
      <BankEditorSheet target={canManage ? edited : null} onClose={() => setEdited(null)} />
    </Page>
  );
}
