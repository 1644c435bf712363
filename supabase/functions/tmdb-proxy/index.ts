import { countInSeasons, withTmdbNumber } from './episodeNumbers.ts';
import { keepAnswer, keptAnswer } from './keptAnswers.ts';
import { removeUnshown } from './removeUnshown.ts';
import { saveLogos } from './saveLogos.ts';
import { saveTitle } from './saveTitle.ts';
import { fillInWholeSeries, wholeSeriesPath } from './wholeSeries.ts';
import { fillFromEnglish } from '../_shared/fillFromEnglish.ts';
import { later } from '../_shared/later.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { saveNames } from '../_shared/saveNames.ts';
import { fetchTmdb, tmdbDeadline } from '../_shared/tmdb.ts';

/** Proxies a catalogue request to TMDB, so that the API key stays on the server. */
Deno.serve(
  forMembers(async (body) => {
    const deadline = tmdbDeadline();
    const asked = String(body.path);
    const kept = await keptAnswer(asked);
    if (kept) return jsonResponse(kept);
    const path = await withTmdbNumber(asked, deadline);
    const wholePath = wholeSeriesPath(path);
    const fillIn = fillFromEnglish(wholePath, deadline);
    const response = await fetchTmdb(wholePath, deadline);
    if (!response) return jsonResponse({ error: 'This is no path of the catalogue.' }, 400);
    if (!response.ok) {
      return jsonResponse(await response.text(), response.status, { 'x-tmdb-proxy': '1' });
    }
    const details = await response.json();
    fillInWholeSeries(path, details);
    removeUnshown(details);
    const isComplete = await fillIn(details);
    await countInSeasons(path, details, deadline);
    const answer = JSON.stringify(details);
    const named = saveNames(path, details);
    const saveRest = async () => {
      await Promise.all([named, saveLogos(path, details)]);
      // While English can't be read, a Korean actor comes under a Korean name, which would stay stored.
      if (!isComplete) return;
      await saveTitle(path, details);
      // Last, as an answer from the table stores nothing.
      await keepAnswer(asked, answer, response.headers);
    };
    later(saveRest());
    await named.catch(() => undefined);
    return jsonResponse(answer);
  }),
);
