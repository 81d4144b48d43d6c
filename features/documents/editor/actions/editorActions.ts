import type { OpenEditor } from '../model/editorSession';
import { saveActions } from '../saving/saveActions';
import { handScanner } from './handScanner';
import { headerActions } from './headerActions';
import { lineActions, trackingActions } from './lineActions';
import { discountAction, moneyActions } from './moneyActions';
import { pickActions } from './pickActions';
import { scanActions } from './scanActions';
import { secondUnitAction } from './secondUnitAction';

export type EditorActions = ReturnType<typeof editorActions>;

/**
 * The actions of an editor. They are created once and stay the same functions, so that no part of the screen is
 * rendered again because of them.
 */
export function editorActions(editor: OpenEditor) {
  const { dispatch, setDate, setCustom, pickParty, setFirm, items, parties, ...header } = headerActions(editor);
  const { setChargesItc, setPriceMode, ...lines } = lineActions(editor);
  const { pickExpenseItem, ...picks } = pickActions(editor);
  const { scanBarcode, scanTyped, noteCodeInText, ...scans } = scanActions(editor);
  const { keepTyped, openAfresh, ...saving } = saveActions(editor);
  const { setExpenseGst, answerExpired, answerGap, keepEditing, discard, saveUnsaved, ...saves } = saving;
  return {
    /** Actions that the screen calls directly. It gets the other actions in groups, e.g. in `received`. */
    plain: {
      dispatch,
      setDate,
      setCustom,
      pickParty,
      setFirm,
      setDocDiscount: discountAction(editor),
      ...picks,
      scanBarcode,
      scanTyped,
      noteCodeInText,
      handScanner: handScanner(editor, scanBarcode),
      setItemSearch: items.setText,
      setItemSearchOpen: items.setOpen,
      setPartySearch: parties.setText,
      setPartySearchOpen: parties.setOpen,
      ...lines,
      giveSecondUnit: secondUnitAction(editor),
      ...saves,
    },
    ...header,
    ...scans,
    ...trackingActions(editor),
    ...moneyActions(editor),
    setChargesItc,
    setPriceMode,
    pickExpenseItem,
    setExpenseGst,
    answerExpired,
    answerGap,
    keepEditing,
    discard,
    saveUnsaved,
    overtaken: { keepTyped, openAfresh },
  };
}
