export type Value = string | number | Date;
export type Values = Readonly<Record<string, Value>>;

/**
 * The names and types of the values that a text needs. For example, "{count, plural, one {1 bill} other {# bills}}"
 * needs a number `count`.
 */
export type ValuesIn<
  Text extends string,
  /** True between the branches of a plural or select, where an opening brace begins a text instead of a value. */
  InBranches extends boolean = false,
  Found = unknown,
> = Text extends `${infer Before}{${infer Rest}`
  ? Before extends `${string}}${string}`
    ? AfterClosing<Text, InBranches, Found>
    : InBranches extends true
      ? ValuesIn<Rest, false, Found>
      : AfterOpening<Rest, Found>
  : Text extends `${string}}${string}`
    ? AfterClosing<Text, InBranches, Found>
    : Found;

type AfterClosing<Text extends string, InBranches extends boolean, Found> = Text extends `${string}}${infer Rest}`
  ? ValuesIn<Rest, InBranches extends true ? false : true, Found>
  : Found;

type AfterOpening<Text extends string, Found> = Text extends `${infer Name}}${infer Rest}`
  ? Name extends `${infer Chosen},${string}`
    ? Text extends `${string},${infer Branches}`
      ? ValuesIn<Branches, true, Found & { readonly [name in Chosen]: ChosenBy<Branches> }>
      : never
    : ValuesIn<Rest, false, Found & { readonly [name in Name]: string | number }>
  : never;

type ChosenBy<Branches extends string> = Branches extends ` plural,${string}`
  ? number
  : Branches extends ` date,${string}`
    ? Date
    : string;
