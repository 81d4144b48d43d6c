import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { addRow, shop } from '@/data/testing/company';
import { firmFilterShown, firmMarks, useFirmFilter } from '@/features/shared/lists/firmFilter';
import { snackbar } from '@/ui/sheets/snackbar';
import { FirmChip } from './FirmChip';
import { FirmFilterChip } from './FirmFilterChip';

test.each([
  [{ firms: 1, multiFirm: true, firmsWithDocuments: 1 }, false],
  [{ firms: 2, multiFirm: true, firmsWithDocuments: 0 }, true],
  [{ firms: 2, multiFirm: false, firmsWithDocuments: 1 }, false],
  [{ firms: 2, multiFirm: false, firmsWithDocuments: 2 }, true],
])('a company with %o has a firm filter: %s', (company, shown) => {
  expect(firmFilterShown(company)).toBe(shown);
});

test.each([
  [
    ['  asha traders', 'आशा', ' '],
    ['A', 'आ', '?'],
  ],
  [
    ['Shanti Stores', 'Shanti Traders', 'Sagar', 'Gupta'],
    ['SS', 'ST', 'SA', 'G'],
  ],
  [
    ['Shanti Stores', 'Shanti Sweets'],
    ['S1', 'S2'],
  ],
])('the firms %o get different initials in place of logos', (names, marks) => {
  expect(firmMarks(names)).toEqual(marks);
});

test('choosing another firm shows why the document has to keep its own', async () => {
  const { wrapper } = await openTestScope();
  render(<FirmChip firmId={shop.firmId} onPick={() => ({ ok: false, message: 'firm_err_linked' })} />, { wrapper });
  fireEvent.click(await screen.findByText('Test shop'));
  fireEvent.click(screen.getByRole('button', { name: 'South' }));
  expect(snackbar.current()).toMatchObject({ tone: 'danger', message: english.firm_err_linked });
  expect(screen.getByText('Test shop')).toBeTruthy();
});

function FirmBar({ allowAll }: { allowAll?: boolean }) {
  const [firmId, setFirmId] = useState<string | null>(null);
  const { show, options } = useFirmFilter();
  const logos = options.map(({ id, logoUri, isDefault }) => `${id} ${logoUri} ${isDefault}`);
  return (
    <>
      <FirmFilterChip show={show} options={options} value={firmId} onChange={setFirmId} allowAll={allowAll} />
      <output>{logos.join(', ')}</output>
    </>
  );
}

test('a list can be filtered by firm', async () => {
  const { data, wrapper } = await openTestScope();
  const { orgId, companyId, repos } = data;
  await addRow(data.db, 'company_assets', { id: 'a1', firm_id: shop.otherFirmId, kind: 'logo', data: 'iVBORw0' });
  const { rerender } = render(<FirmBar />, { wrapper });
  const chip = (firm: string) => screen.findByRole('button', { name: `Firm: ${firm}` });
  const pick = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

  await screen.findByText('firm-south data:image/png;base64,iVBORw0 false, firm null true');
  expect(screen.queryByRole('button')).toBeNull();
  await act(() => repos.settings.set({ orgId, companyId, key: 'general.multi_firm', value: true }));
  fireEvent.click(await chip('All Firms'));
  pick('South');
  fireEvent.click(await chip('South'));
  pick('All Firms');
  rerender(<FirmBar allowAll={false} />);
  fireEvent.click(await chip('All Firms'));
  expect(screen.queryByRole('button', { name: 'All Firms' })).toBeNull();
});
