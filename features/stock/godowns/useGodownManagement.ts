import { useState } from 'react';
import { useCan } from '@/core/company/permissions';
import type { PlainMessageId } from '@/core/messages/useT';
import type { Branch } from '@/data/company/companyRepository';
import { Perm } from '@/domain/company/permissions';
import { useTransferGate } from '../transfers/useTransferGate';
import { godownInputOf, godownTypeLabel } from './godownInput';
import { useBranches } from './useBranches';
import { useGodownEditor } from './useGodownEditor';

export interface GodownRow {
  readonly godown: Branch;
  readonly typeLabel: PlainMessageId;
  /** The phone number, or else the e-mail address. */
  readonly contact: string;
  /** The first line of the address with the PIN code. */
  readonly location: string;
}

function godownRowOf(godown: Branch): GodownRow {
  const { addressText, pincode } = godownInputOf(godown);
  return {
    godown,
    typeLabel: godownTypeLabel(godown.godownType),
    contact: godown.phone || godown.email,
    location: [addressText.split('\n')[0], pincode].filter(Boolean).join(' · '),
  };
}

const isOther = (godown: Branch) => !godown.isDefault;

/** The godowns of a company. They can be added and changed, but not deleted. */
export function useGodownManagement() {
  const [search, setSearch] = useState('');
  const branches = useBranches(search);
  const { isLoading: loading, enabled, canTransfer, error, retry } = useTransferGate();
  const main = branches.all.find((godown) => godown.isDefault);
  return {
    loading,
    enabled,
    main: main ? godownRowOf(main) : null,
    rows: branches.branches.filter(isOther).map(godownRowOf),
    count: branches.all.filter(isOther).length,
    isLoading: branches.isLoading,
    error,
    retry,
    search,
    setSearch,
    canManage: useCan(Perm.branchesManage),
    canTransfer,
    editor: useGodownEditor(branches),
  };
}
