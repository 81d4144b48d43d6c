declare const code: unique symbol;

/** A message id that is only known at run time, because part of it is a code of a record or a setting. */
export type CodeId = string & { readonly [code]: true };

/**
 * The id of a code's text: `codeId('setting', 'sale.merge_same_item')` is "setting_sale_merge_same_item".
 * The catalogue may lack it; `t` then gives the id itself back, which tells the caller to show a general text instead.
 */
export const codeId = (family: string, code: string) => `${family}_${code.replaceAll('.', '_')}` as CodeId;
