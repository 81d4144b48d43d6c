import { createContext, createElement, type ReactNode, useContext } from 'react';
import { registerProductShortcuts } from '../shortcuts/shortcutRegistry';
import type { ProductManifest } from './manifest';

const ProductContext = createContext<ProductManifest | null>(null);

export function ProductProvider({ product, children }: { product: ProductManifest; children?: ReactNode }) {
  // Runs while rendering, because the components below look up their shortcuts in the same render.
  registerProductShortcuts(product.shortcuts ?? []);
  return createElement(ProductContext, { value: product }, children);
}

export function useProduct(): ProductManifest {
  const product = useContext(ProductContext);
  if (!product) throw new Error('Wrap the app in <ProductProvider>');
  return product;
}
