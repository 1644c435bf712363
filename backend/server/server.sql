-- What the server keeps for itself: keys made at the first start, the moment at which the data was built.

create schema server;

create table server.settings (
  name text primary key,
  value text not null
);
