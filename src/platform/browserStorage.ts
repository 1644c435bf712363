// Only a browser can block its storage.
export {};
