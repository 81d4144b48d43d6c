// The types of `react-dom/client` that the benchmarks use.
declare module 'react-dom/client' {
  export function createRoot(container: unknown): {
    render(children: import('react').ReactNode): void;
    unmount(): void;
  };
}
