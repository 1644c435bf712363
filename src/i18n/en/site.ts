export const site = {
  description:
    'Vondrel keeps track of every movie and TV show you watch: tick episodes, see what is next, rate, discuss and share lists with friends.',
};
