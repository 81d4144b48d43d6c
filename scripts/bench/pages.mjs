import { registerHooks } from 'node:module';

/** Replaces the router, which Node cannot load. The view models that are measured here never open a page. */
const router = 'data:text/javascript,export const router = {}; export const useRouter = () => router;';

registerHooks({
  resolve: (specifier, context, next) =>
    specifier === 'expo-router' ? { url: router, shortCircuit: true } : next(specifier, context),
});
