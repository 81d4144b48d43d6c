import type { PlatformPrint, SavedFile, ShareRequest } from '@/core/device/platform';
import { shareLink, webLink } from '../sharing/share';
import { browserOs } from './browserOs';

let frame: HTMLIFrameElement | undefined;

/** Opens the print dialog on a page of its own, in which scripts stay off. */
async function printPage(html: string, title: string): Promise<void> {
  // The last page stays until now: a browser may still be drawing it after its dialog has closed.
  frame?.remove();
  const page = document.createElement('iframe');
  frame = page;
  page.setAttribute('sandbox', 'allow-same-origin allow-modals');
  page.style.cssText = 'position:fixed;width:0;height:0;border:0';
  page.srcdoc = html;
  await new Promise<unknown>((resolve) => {
    page.onload = resolve;
    document.body.append(page);
  });
  // What the dialog proposes as the name of a PDF.
  if (page.contentDocument) page.contentDocument.title = title;
  page.contentWindow?.print();
}

function follow(link: string) {
  const anchor = document.createElement('a');
  anchor.href = link;
  // A page that opened the app's mail or message program itself would be left behind empty.
  if (link.startsWith('https:')) Object.assign(anchor, { target: '_blank', rel: 'noopener' });
  anchor.click();
}

async function share(_file: SavedFile | null, request: ShareRequest) {
  const link = shareLink(request.channel, request, browserOs(navigator.userAgent));
  if (link) return follow(webLink(link));
  if (!navigator.share) throw new Error('this browser cannot share');
  const { title, text } = request;
  try {
    await navigator.share({ title, text });
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return { dismissed: true } as const;
    throw error;
  }
}

/** A browser writes no PDF by itself: its print dialog does. */
export const webPrint: PlatformPrint = {
  html: (html, { title, fileName }) => printPage(html, fileName.replace(/\.pdf$/i, '') || title),
  share,
  get lacksShareSheet() {
    return !navigator.share;
  },
};
