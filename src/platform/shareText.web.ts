/** Desktop browsers often have no share sheet; the text then goes to the clipboard. */
export async function shareText(message: string): Promise<boolean> {
  try {
    if (navigator.share) {
      await navigator.share({ text: message });
      return false;
    }
    await navigator.clipboard.writeText(message);
    return true;
  } catch {
    return false;
  }
}
