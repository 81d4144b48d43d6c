import { type CodeId, codeId } from '../messages/codeId';
import type { T, Values } from '../messages/useT';
import { type SettingsLabel, settingNameId } from '../settings/settingLabels';
import type { IconName } from '../theme/icons';
import { loggedAmount } from './activityChanges';
import { firstPayloadText, type Payload, payloadNumber, payloadOf, payloadText } from './payload';

export interface ActivitySentence {
  readonly text: string;
  readonly icon: IconName;
  readonly tone: 'neutral' | 'primary' | 'success' | 'danger';
}

export interface SentenceParts {
  readonly user: string;
  readonly action: string;
  readonly subject: string;
  readonly verb: string;
  readonly before: Payload;
  readonly after: Payload;
  readonly roleLabel: (role: string, customRoleId: string | null) => string;
}

const sentence = (text: string, icon: IconName, tone: ActivitySentence['tone'] = 'neutral'): ActivitySentence => ({
  // Some records have no name, which can leave a space at the end.
  text: text.trimEnd(),
  icon,
  tone,
});

const recordVerbs = [
  { verb: 'create', icon: 'plus', tone: 'success' },
  { verb: 'update', icon: 'edit', tone: 'neutral' },
  { verb: 'delete', icon: 'trash', tone: 'danger' },
  { verb: 'restore', icon: 'restore', tone: 'neutral' },
] as const;

const photoTone = (verb: string) => (verb === 'photo_remove' ? 'danger' : verb === 'photo_add' ? 'success' : 'neutral');

function openingAmount({ amount_minor: minor, side }: Payload, t: T): string {
  const amount = loggedAmount(minor);
  if (side === 'payable') return `${amount} ${t('party_toPay')}`;
  if (side === 'receivable') return `${amount} ${t('party_toReceive')}`;
  return side === 'dr' || side === 'cr' ? `${amount} ${t(`report_${side}`)}` : amount;
}

/**
 * The sentence for a log entry, with its icon and colour. For most actions that the app does not know, the sentence
 * contains the action's code.
 */
export function activitySentence(parts: SentenceParts, t: T): ActivitySentence {
  const { user, action, subject, verb, before, after } = parts;
  const label = firstPayloadText(after.label, after.name, before.name);
  const facts = payloadOf(after.facts);
  const textIfKnown = (id: CodeId | SettingsLabel, values?: Values) => {
    const text = t(id, values);
    return text === id ? null : text;
  };
  const generalText = () => t('act_other', { user, action });
  const byVerb = (values: Values) => textIfKnown(codeId(`act_${subject}`, verb), { user, ...values }) ?? generalText();

  switch (subject) {
    case 'report':
      return sentence(byVerb({ label }), 'chart');
    case 'stock': {
      const id = verb === 'opening' || verb === 'transfer' ? (`act_stock_${verb}` as const) : 'act_stock_adjustment';
      return sentence(t(id, { user, label, qty: payloadText(facts.qty) }), 'boxes');
    }
    case 'setting':
      return sentence(t('act_setting', { user, label: textIfKnown(settingNameId(label)) ?? label }), 'settings');
    case 'member': {
      const role = parts.roleLabel(payloadText(after.role), payloadText(after.custom_role_id) || null);
      const member = payloadText(after.member);
      const namedText = member && textIfKnown(codeId('act_member', `${verb}_named`), { user, member, role });
      const text = namedText || byVerb({ email: payloadText(after.email), role });
      return sentence(text, 'users', verb === 'remove' ? 'danger' : 'primary');
    }
    case 'role':
      return sentence(byVerb({ label: firstPayloadText(after.name, before.name) }), 'lock');
    case 'company':
    case 'branch':
    case 'org':
      return sentence(byVerb({ label }), 'building');
    case 'sync': {
      if (verb !== 'document_rejected') return sentence(t('act_document_applied', { user }), 'receipt', 'success');
      const reason = firstPayloadText(after.message, after.reason);
      return sentence(t('act_document_rejected', { user, reason }), 'alert', 'danger');
    }
  }
  if (subject === 'device') return sentence(byVerb({ label }), 'settings', verb === 'remove' ? 'danger' : 'neutral');
  if (['party', 'bank', 'ledger'].includes(subject) && verb === 'opening') {
    const amount = openingAmount(facts, t);
    const formerAmount = facts.was ? openingAmount(payloadOf(facts.was), t) : null;
    const changedText =
      formerAmount !== null && t('act_openingChanged', { user, label, from: formerAmount, to: amount });
    return sentence(changedText || t('act_party_opening', { user, label, amount }), 'wallet');
  }
  if (subject === 'party' && verb === 'loyalty_adjust') {
    const points = payloadNumber(facts.points);
    const values = { user, label, points: `${points > 0 ? '+' : ''}${points}`, note: payloadText(facts.note) };
    return sentence(t('act_party_loyalty_adjust', values), 'gift', points < 0 ? 'danger' : 'success');
  }
  if (subject === 'item' && verb.startsWith('photo_')) return sentence(byVerb({ label }), 'image', photoTone(verb));

  const record = recordVerbs.find((each) => each.verb === verb);
  if (!record) return sentence(generalText(), 'edit');
  const thing = textIfKnown(codeId('thing', subject)) ?? t('thing_record');
  return sentence(t(`act_${record.verb}`, { user, label, thing }), record.icon, record.tone);
}
