import type { english } from './en/dictionary';

type Texts<Tree> = { [Key in keyof Tree]: Tree[Key] extends string ? string : Texts<Tree[Key]> };

/** The tree that both languages share. */
export type StringDictionary = Texts<typeof english>;

type Leaves<Tree> = {
  [Key in keyof Tree & string]: Tree[Key] extends string ? Key : `${Key}.${Leaves<Tree[Key]>}`;
}[keyof Tree & string];

type Tables<Tree> = {
  [Key in keyof Tree & string]: Tree[Key] extends string
    ? never
    : Key | `${Key}.${Tables<Tree[Key]>}`;
}[keyof Tree & string];

type Leaf = Leaves<StringDictionary>;

/** The dotted path of a text. A plural pair is addressed without its suffix, with a count. */
export type TextKey =
  Leaf | (Leaf extends infer Key ? (Key extends `${infer Stem}_other` ? Stem : never) : never);

type TextTable = Tables<StringDictionary>;

/** Placeholder values; a numeric `count` also selects the plural form. */
export type TextOptions = {
  count?: number | string;
  [placeholder: string]: string | number | undefined;
};

export interface Translate {
  (key: TextKey, options?: TextOptions): string;
  /** For a key that ends in a value which its table may lack. */
  (key: `${TextTable}.${string}`, options: TextOptions & { defaultValue: string }): string;
}
