// Only benchmarks draw by themselves, so this is all of the package that needs a type.
declare module 'react-dom/client' {
  export function createRoot(container: unknown): {
    render(children: import('react').ReactNode): void;
    unmount(): void;
  };
}
