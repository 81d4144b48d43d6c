import { forgetForms } from '@/core/forms/controlChanges';
import { addressJson } from '@/data/parties/partyAddress';
import type { Party } from '@/data/parties/partyList';
import { Perm } from '@/domain/company/permissions';
import { partyLimits } from '@/domain/parties/partyValidation';
import type { CustomValue } from '../../../shared/customFields/customValues';
import { itemIdsOf } from '../loading/itemFacts';
import { partyPick } from '../loading/picks';
import { dispatchEdit, firmLocked } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import type { EditorAction } from '../reducer/editorAction';
import { switchSetting } from '../saving/saveActions';
import { type BillLinkEntry, type EditorState, SHIPPING_ADDRESS_MAX } from '../state/editorState';
import { applyPartyRates } from './pickActions';

export const fieldSetter =
  <Field extends keyof EditorState>(editor: OpenEditor, field: Field) =>
  (value: EditorState[Field]) =>
    dispatchEdit(editor, { type: 'set', field, value } as EditorAction);

/** Actions for the search in a list. Closing the list clears the text. */
function searchActions({ store }: OpenEditor, search: 'itemSearch' | 'partySearch') {
  const current = () => store.getState()[search];
  return {
    setText: (text: string) => store.setState({ [search]: text === '' && current() === null ? null : text }),
    setOpen: (open: boolean) => store.setState({ [search]: open ? (current() ?? '') : null }),
  };
}

export function headerActions(editor: OpenEditor) {
  const { store, around } = editor;
  const dispatch = (action: EditorAction) => dispatchEdit(editor, action);
  const setShipping = fieldSetter(editor, 'shippingAddress');
  /**
   * The data that each party had when it was last picked, as JSON, by the party's id. It shows whether the party was
   * changed since.
   */
  const pickedRecords = new Map<string, string>();
  return {
    dispatch,
    items: searchActions(editor, 'itemSearch'),
    parties: searchActions(editor, 'partySearch'),
    setDate: fieldSetter(editor, 'docDate'),
    setCustom: (fieldId: string, value: CustomValue) => dispatch({ type: 'setCustom', fieldId, value }),
    setBillLinks: (links: readonly BillLinkEntry[]) => dispatch({ type: 'setBillLinks', links }),
    setColumn: (key: string, on: boolean) => void switchSetting(around().setup, key, on),
    setReverseCharge: fieldSetter(editor, 'reverseCharge'),
    setWholesale: fieldSetter(editor, 'wholesaleOn'),
    supplierBill: { setNo: fieldSetter(editor, 'supplierBillNo'), setDate: fieldSetter(editor, 'supplierBillDate') },
    returnRef: { setNumber: fieldSetter(editor, 'refInvoiceNumber'), setDate: fieldSetter(editor, 'refInvoiceDate') },
    expense: { setCategory: fieldSetter(editor, 'expenseAccountCode'), setNumber: fieldSetter(editor, 'number') },

    pickParty(party: Party | null) {
      const { state } = store.getState();
      const { setup } = around();
      const companyState = issuingFirm(state, setup).defaultPlace;
      const pick = party && partyPick(party);
      const record = JSON.stringify(pick);
      // Forgets the form values remembered for a party whose record has changed: another state, for example, means
      // other taxes.
      if (pick && (pickedRecords.get(pick.id) ?? record) !== record) {
        store.setState(({ controlChanges }) => ({
          controlChanges: forgetForms(controlChanges, ({ partyId }) => partyId === pick.id),
        }));
      }
      if (pick) pickedRecords.set(pick.id, record);
      dispatch({ type: 'setParty', party: pick, companyState, dueDates: setup.settings.dueDates });
      const { state: now } = store.getState();
      if (party?.id !== now.partyId) return;
      store.setState({ party });
      if (party && party.id !== state.partyId) applyPartyRates(editor, itemIdsOf(now));
    },

    setFirm(firmId: string) {
      const { state } = store.getState();
      const { setup } = around();
      const firm = setup.firms.find(({ id }) => id === firmId);
      if (!firm || firmId === state.firmId) return { ok: true } as const;
      if (firmLocked(store.getState(), around())) return { ok: false, message: 'firm_err_linked' } as const;
      dispatch({ type: 'setFirm', firmId, firmState: firm.stateCode });
      return { ok: true } as const;
    },

    shipping: {
      setText: (text: string) => setShipping(text.slice(0, SHIPPING_ADDRESS_MAX)),
      choose: setShipping,
      remove: () => setShipping(''),
      /** Stores a new address with the party, and ships to it. Returns false if the address could not be stored. */
      async add(text: string): Promise<boolean> {
        const { partyId } = store.getState().state;
        const { company, can } = around().setup;
        const lines = text.split('\n').flatMap((line) => line.trim() || []);
        if (!partyId || lines.length === 0 || !can(Perm.partiesWrite)) return false;
        const address = addressJson({ line1: lines[0], line2: lines.slice(1).join(', ') });
        const isStored = await company.repos.parties
          .addShippingAddress(partyId, address, partyLimits.shippingAddresses)
          .catch(() => false);
        if (isStored) setShipping(lines.join('\n'));
        return isStored;
      },
    },
  };
}
