import { registerHooks } from 'node:module';

/** Stands in for the router, which Node cannot load: a view model that is measured here opens no page. */
const router = 'data:text/javascript,export const router = {}; export const useRouter = () => router;';

registerHooks({
  resolve: (specifier, context, next) =>
    specifier === 'expo-router' ? { url: router, shortCircuit: true } : next(specifier, context),
});
