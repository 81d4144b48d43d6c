// The one function of `react-dom` that the app uses. The package's own types are not installed.
declare module 'react-dom' {
  /** Runs `work` and renders its state changes at once. */
  export function flushSync(work: () => void): void;
}
