/*
 * Checks the links that open other apps and the order in which sharing tries its ways. The first
 * test compares links directly. The others run `share` through `shared`, a device whose apps can
 * be missing or broken and which logs only what succeeded. An empty log thus means that nothing
 * was opened.
 */
import { expect, test } from 'vitest';
import type { SavedFile, ShareRequest } from '@/core/device/platform';
import { type SharingDevice, share, shareLink } from './share';

const message = { title: 'Bill 7', text: 'Hi there' };

test('links carry the message and reach the recipient', () => {
  const whatsapp = (phone?: string) => shareLink('whatsapp', { ...message, phone });
  // All of these are the same number. Leading zeros are dropped, and 91 is added only if ten
  // digits remain, so the last three, which already contain it, do not get it twice.
  const indian = ['98765-43210', '0 98765 43210', '+91 98765 43210', '00919876543210', '919876543210'];
  for (const phone of indian) expect(whatsapp(phone)).toBe('whatsapp://send?phone=919876543210&text=Hi%20there');
  // These also have ten digits, but the plus sign shows that they include a country code. It
  // counts even after a bracket.
  for (const phone of ['+65 6123 4567', '(+65) 6123 4567']) {
    expect(whatsapp(phone)).toBe('whatsapp://send?phone=6561234567&text=Hi%20there');
  }
  expect(whatsapp()).toBe('whatsapp://send?text=Hi%20there');

  const sms = { ...message, phone: '98765 43210' };
  // Text messages keep the number as typed, without a country code. iOS expects `&` before the
  // body instead of `?`.
  expect(shareLink('sms', sms)).toBe('sms:9876543210?body=Hi%20there');
  expect(shareLink('sms', sms, 'ios')).toBe('sms:9876543210&body=Hi%20there');

  expect(shareLink('email', message)).toBe('mailto:?subject=Bill%207&body=Hi%20there');
  // The `?` and `=` in the address are encoded, so they stay part of the recipient and cannot add
  // a `bcc` field to the link.
  const injected = { ...message, email: 'a@b.in?bcc=c@d.in', text: '₹5 & more' };
  expect(shareLink('email', injected)).toBe(
    'mailto:a%40b.in%3Fbcc%3Dc%40d.in?subject=Bill%207&body=%E2%82%B95%20%26%20more',
  );
  expect(shareLink('other', message)).toBeNull();
});

const pdf: SavedFile = { uri: 'file:///cache/7.pdf', fileName: '7.pdf', mimeType: 'application/pdf' };

/** Shares a file on a device with these apps, and gives what the device did, in order. */
async function shared(
  apps: { sheet: boolean; whatsapp: boolean | 'unknown' | 'broken'; browser?: false },
  file: SavedFile | null,
  channel: ShareRequest['channel'],
) {
  const done: string[] = [];
  const device: SharingDevice = {
    os: 'android',
    // `unknown` fails when asked, whereas `broken` claims that the link can be opened and fails
    // only in `open`. Sharing must treat both like a missing app.
    canOpen: async () => {
      if (apps.whatsapp === 'unknown') throw new Error('no answer');
      return apps.whatsapp !== false;
    },
    async open(link) {
      // Web links depend only on `browser`, and all other links only on `whatsapp`. The link is
      // logged after this check, so failed attempts leave no trace.
      if (link.startsWith('https:') ? apps.browser === false : apps.whatsapp === 'broken') throw new Error('no app');
      done.push(link);
    },
    shareSheet: async () =>
      apps.sheet ? async ({ fileName }, title) => void done.push(`${title}: ${fileName}`) : null,
  };
  await share(device, file, { ...message, channel });
  return done;
}

const app = 'whatsapp://send?text=Hi%20there';
const page = 'https://api.whatsapp.com/send?text=Hi%20there';

// The list at the end of each case is the expected log, in order. WhatsApp comes before the share
// sheet because its link carries only the message. The web page is the last resort when there is
// no file or no share sheet. In the last case there is neither a file nor a link, so sharing
// finishes without doing anything.
test.each([
  ['the share sheet passes on the file', { sheet: true, whatsapp: true }, pdf, 'other', ['Bill 7: 7.pdf']],
  [
    'WhatsApp gets the message first, then the file',
    { sheet: true, whatsapp: true },
    pdf,
    'whatsapp',
    [app, 'Bill 7: 7.pdf'],
  ],
  ['without WhatsApp, the file is still shared', { sheet: true, whatsapp: false }, pdf, 'whatsapp', ['Bill 7: 7.pdf']],
  [
    'if WhatsApp does not open, the file is still shared',
    { sheet: true, whatsapp: 'broken' },
    pdf,
    'whatsapp',
    ['Bill 7: 7.pdf'],
  ],
  ['without WhatsApp and a file, the web page opens', { sheet: true, whatsapp: 'unknown' }, null, 'whatsapp', [page]],
  [
    'without WhatsApp and a share sheet, the web page opens',
    { sheet: false, whatsapp: false },
    pdf,
    'whatsapp',
    [page],
  ],
  ['the share sheet does not open without a file', { sheet: true, whatsapp: true }, null, 'other', []],
] as const)('%s', async (_, apps, file, channel, done) => {
  expect(await shared(apps, file, channel)).toEqual(done);
});

// The failed check of WhatsApp is swallowed, but the error from opening the web page must reach
// the caller.
test('sharing fails if no app can take the message', async () => {
  const bare = { sheet: false, whatsapp: false, browser: false } as const;
  await expect(shared(bare, null, 'whatsapp')).rejects.toThrow('no app');
});
