import { recordDocTypes } from './recordDocTypes';
import { recordAskGroups, recordScreens } from './recordOpenSchema';

/** Tells the language model how to fill the arguments. Only in English, since it is never shown to users. */
export const recordOpenGuide = (): string =>
  [
    '- record_open finds, opens or shows one thing and its numbers right now; a total over a period is report_run.',
    '  Kinds: item (stock, prices, where it is stored), party (balance, last bill, contact details), loyalty (a party\'s points and their worth), dues (what a party owes or is owed, and its overdue bills: "how much does X owe", "X balance"),',
    '  document (one bill, order, return, payment or expense), cash_bank (cash in hand, bank balances, pending cheques; its name is a bank account, and optional), screen (one screen of the app).',
    '- name is the item, party or bank account as said, sent as {"text": ...}; for a document it is the party. Never invent a name: when none was said leave it out, and the device asks.',
    `- document: doc_type is one of ${recordDocTypes.join('|')}; number is the document number as said; without a number the latest document is meant (of that party when a name is set). Always send doc_type: a "bill" or "invoice" is sale unless the user says purchase, "payment in" or "received" is payment_in, "payment out" or "paid" is payment_out.`,
    `- ask is the one detail asked, else left out. party and dues: ${recordAskGroups.party.join(', ')}. item: ${recordAskGroups.item.join(', ')} (where the item is stored: room, rack, shelf or godown, as in "enga irukku", "kahan rakha hai", "where can I find"). loyalty: ${recordAskGroups.loyalty.join(', ')}. cash_bank: cash (cash in hand, the drawer), bank_count, bank_total, cheques_in (to deposit), cheques_out (to pay). "Nithara address sollu" is kind party with ask address. To see a bill itself ("show / open X's last bill") the kind is document; ask last_bill only answers when or for how much the last bill was.`,
    `- screen is one of ${recordScreens.join('|')}. Send it only when the user names a screen; "that one" with nothing named is too vague: ask.`,
  ].join('\n');
