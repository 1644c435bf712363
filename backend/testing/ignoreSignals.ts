// For a process that ends by itself soon after the tests: Ctrl-C reaches it too, but would leave its data behind.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => {});
