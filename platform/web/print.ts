let frame: HTMLIFrameElement | undefined;
/** Opens the print dialog on a page of its own; scripts in the page stay off. */
export async function printHtml(html: string): Promise<void> {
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
  page.contentWindow?.print();
}
export function downloadBytes(bytes: Uint8Array<ArrayBuffer>, name: string, type: string) {
  const url = URL.createObjectURL(new Blob([bytes], { type }));
  const a = document.createElement('a');
  a.href = url;
  a.download = name;
  a.click();
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}
export const canShareFiles = (f: File) => !!navigator.canShare?.({ files: [f] });
