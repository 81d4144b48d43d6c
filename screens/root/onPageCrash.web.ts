/** Hears of what nobody caught on this page, and lets it go its way. Gives what ends that. */
export function onPageCrash(report: (error: unknown) => void): () => void {
  const thrown = ({ error, message }: ErrorEvent) => {
    // Browsers note this way that a page took two rounds to lay out, as when its window changes.
    if (!message.startsWith('ResizeObserver loop')) report(error ?? message);
  };
  const rejected = (event: PromiseRejectionEvent) => report(event.reason);
  window.addEventListener('error', thrown);
  window.addEventListener('unhandledrejection', rejected);
  return () => {
    window.removeEventListener('error', thrown);
    window.removeEventListener('unhandledrejection', rejected);
  };
}
