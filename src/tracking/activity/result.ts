import { getCurrentUserId } from '@/core/currentUser';
import { errorMessage } from '@/core/errorMessage';

/** What the activity store answers; its failures carry a text that screens may show. */
export type ActivityResult<Data> =
  | { success: true; data: Data; error?: undefined }
  | { success: false; error: string; data?: undefined };

async function signedInUserId(): Promise<string> {
  const userId = await getCurrentUserId().catch(() => null);
  if (!userId) throw new Error('Not signed in.');
  return userId;
}

/** Runs the work for the signed-in member and turns its failures, logged under the tag, into answers. */
export async function answerFor<Data>(
  tag: string,
  work: (userId: string) => Promise<Data>,
): Promise<ActivityResult<Data>> {
  try {
    return { success: true, data: await work(await signedInUserId()) };
  } catch (error) {
    console.warn(tag, errorMessage(error));
    return { success: false, error: errorMessage(error) };
  }
}
