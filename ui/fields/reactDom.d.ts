// React's own types of it are not installed: it is used here alone.
declare module 'react-dom' {
  /** Draws at once what the work changes. */
  export function flushSync(work: () => void): void;
}
