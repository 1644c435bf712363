-- The server's own settings: keys generated at the first start, and when the data was built.

create schema server;

create table server.settings (
  name text primary key,
  value text not null
);
