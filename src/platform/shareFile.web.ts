import type { SharedFile } from './shareFile';

/** A browser downloads the file. */
export async function shareFile({ name, mimeType, content, encoding }: SharedFile) {
  const link = document.createElement('a');
  link.download = name;
  link.href =
    encoding === 'base64'
      ? `data:${mimeType};base64,${content}`
      : `data:${mimeType};charset=utf-8,${encodeURIComponent(content)}`;
  link.click();
  return true;
}
