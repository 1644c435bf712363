/** Whether a picked file is worth reading. Some storage providers give no extension, or no name. */
export function mayBeExport(name: string, extensions: string[]): boolean {
  const extension = /\.([a-z0-9]+)$/i.exec(name)?.[1];
  return !extension || extensions.includes(extension.toLowerCase());
}
