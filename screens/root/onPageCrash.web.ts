/**
 * Calls `report` for each uncaught error and promise rejection of the browser page. Returns a function that stops this.
 */
export function onPageCrash(report: (error: unknown) => void): () => void {
  const thrown = ({ error, message }: ErrorEvent) => {
    // Not a fault: browsers report this when a layout needs a second pass, e.g. after the window was resized.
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
