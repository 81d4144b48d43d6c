// Only the benchmarks call this package directly, so these are all the types that it needs.
declare module 'react-dom/client' {
  export function createRoot(container: unknown): {
    render(children: import('react').ReactNode): void;
    unmount(): void;
  };
}
