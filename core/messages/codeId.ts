declare const code: unique symbol;

/** A message id that is only known at run time, since it contains a code, e.g. the key of a setting. */
export type CodeId = string & { readonly [code]: true };

/**
 * The message id for a code: `codeId('setting', 'sale.merge_same_item')` is "setting_sale_merge_same_item".
 * If there is no such text, `t` returns the id itself, and the caller can show a general text instead.
 */
export const codeId = (family: string, code: string) => `${family}_${code.replaceAll('.', '_')}` as CodeId;
