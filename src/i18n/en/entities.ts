export const entities = {
  title: 'Studios & Networks',
  subtitle: 'Browse by streaming service, network, or studio.',
  sections: {
    streaming: 'Streaming Services',
    network: 'TV Networks',
    studio: 'Studios',
  },
};
