/**
 * Calls `report` for uncaught errors and promise rejections of the browser page. Returns a function that stops this.
 */
export function onPageCrash(report: (error: unknown) => void): () => void {
  const onError = ({ error, message }: ErrorEvent) => {
    // Not a fault: browsers report this when a layout needs a second pass, e.g. after the window was resized.
    if (!message.startsWith('ResizeObserver loop')) report(error ?? message);
  };
  const onRejection = (event: PromiseRejectionEvent) => report(event.reason);
  window.addEventListener('error', onError);
  window.addEventListener('unhandledrejection', onRejection);
  return () => {
    window.removeEventListener('error', onError);
    window.removeEventListener('unhandledrejection', onRejection);
  };
}
