import type { Database as Generated } from './database.types';

type Public = Generated['public'];
type Views = Public['Views'];
type ProfileColumns = Views['profiles']['Row'];

/** Columns that everyone sees and that always hold a value. */
type AlwaysThere = 'id' | 'show_watch_time' | 'show_followers' | 'show_following';

/** A member's profile. In other members' rows the private columns are null. */
export type ProfileRow = {
  [Column in keyof ProfileColumns]: Column extends AlwaysThere
    ? NonNullable<ProfileColumns[Column]>
    : ProfileColumns[Column];
};

/** The generated types, which take every column of a view for nullable, put right. */
export type Database = {
  public: Omit<Public, 'Views'> & {
    Views: { profiles: Omit<Views['profiles'], 'Row'> & { Row: ProfileRow } };
  };
};

/** A stored row of a table. */
export type Row<Table extends keyof Public['Tables']> = Public['Tables'][Table]['Row'];

/** The columns that an insert may or must send. */
export type NewRow<Table extends keyof Public['Tables']> = Public['Tables'][Table]['Insert'];

/** A change to some columns of a row. */
export type RowPatch<Table extends keyof Public['Tables']> = Public['Tables'][Table]['Update'];
