// The types of this package that the benchmarks use. No other code of the project imports the package directly.
declare module 'react-dom/client' {
  export function createRoot(container: unknown): {
    render(children: import('react').ReactNode): void;
    unmount(): void;
  };
}
