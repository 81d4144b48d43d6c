import type { PlatformPrint, SavedFile, ShareRequest } from '@/core/device/platform';
import { shareLink, webLink } from '../sharing/share';
import { browserOs } from './browserOs';

let frame: HTMLIFrameElement | undefined;

/** Prints an HTML page from a hidden frame, in which scripts are disabled. */
async function printPage(html: string, title: string): Promise<void> {
  // Removes the frame of the previous print only now: a browser may still need it after the print dialog was closed.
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
  // The print dialog suggests this title as the name of a PDF.
  if (page.contentDocument) page.contentDocument.title = title;
  page.contentWindow?.print();
}

function openLink(link: string) {
  const anchor = document.createElement('a');
  anchor.href = link;
  // Only web pages open in a new tab. Links to a mail or message app could leave an empty tab.
  if (link.startsWith('https:')) Object.assign(anchor, { target: '_blank', rel: 'noopener' });
  anchor.click();
}

async function share(_file: SavedFile | null, request: ShareRequest) {
  const link = shareLink(request.channel, request, browserOs(navigator.userAgent));
  if (link) return openLink(webLink(link));
  if (!navigator.share) throw new Error('this browser cannot share');
  const { title, text } = request;
  try {
    await navigator.share({ title, text });
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return { dismissed: true } as const;
    throw error;
  }
}

/** Browsers cannot create a PDF directly, but the user can save one in the print dialog. */
export const webPrint: PlatformPrint = {
  html: (html, { title, fileName }) => printPage(html, fileName.replace(/\.pdf$/i, '') || title),
  share,
  get lacksShareSheet() {
    return !navigator.share;
  },
};
