/** Hears of what nobody caught on this page, and lets it go its way. Gives what ends that. */
export function onPageCrash(report: (error: unknown) => void): () => void {
  const thrown = (event: ErrorEvent) => report(event.error ?? event.message);
  const rejected = (event: PromiseRejectionEvent) => report(event.reason);
  window.addEventListener('error', thrown);
  window.addEventListener('unhandledrejection', rejected);
  return () => {
    window.removeEventListener('error', thrown);
    window.removeEventListener('unhandledrejection', rejected);
  };
}
