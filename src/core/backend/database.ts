import type { Database as Generated } from './database.types';

type Public = Generated['public'];

export type MediaType = 'movie' | 'tv';

/** "completed" also means: caught up with a series that is still running. */
export type LibraryStatus =
  'planned' | 'watching' | 'completed' | 'on_hold' | 'dropped' | 'rewatching';

/** Text columns that a check constraint limits to a few values; the generator types them as string. */
type Unions<Table> = Table extends 'watchlist'
  ? { media_type: MediaType; status: LibraryStatus }
  : Table extends 'titles' | 'video_playlist_items'
    ? unknown
    : { media_type: MediaType };

type Narrowed<Columns, Types> = {
  [Column in keyof Columns]: Column extends keyof Types
    ? Types[Column] | Exclude<Columns[Column], string>
    : Columns[Column];
};

type Tables = {
  [Table in keyof Public['Tables']]: {
    Row: Narrowed<Public['Tables'][Table]['Row'], Unions<Table>>;
    Insert: Narrowed<Public['Tables'][Table]['Insert'], Unions<Table>>;
    Update: Narrowed<Public['Tables'][Table]['Update'], Unions<Table>>;
    Relationships: Public['Tables'][Table]['Relationships'];
  };
};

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

/** The generated types, with the unions above and without the nulls that every view column gets. */
export type Database = {
  public: Omit<Public, 'Tables' | 'Views'> & {
    Tables: Tables;
    Views: {
      profiles: Omit<Views['profiles'], 'Row'> & { Row: ProfileRow };
      own_list_items: Omit<Views['own_list_items'], 'Row'> & { Row: Row<'list_items'> };
    };
  };
};

/** A stored row of a table. */
export type Row<Table extends keyof Tables> = Tables[Table]['Row'];

/** The columns that an insert may or must send. */
export type NewRow<Table extends keyof Tables> = Tables[Table]['Insert'];

/** A change to some columns of a row. */
export type RowPatch<Table extends keyof Tables> = Tables[Table]['Update'];
