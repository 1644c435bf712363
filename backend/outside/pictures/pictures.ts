/*
 * Answers picture paths with SVG drawn on the spot. A path is matched first as a title, person or
 * company picture and then as a video thumbnail; its parts select the subject, the box and the
 * seed. What the catalogue knows is drawn from it, and the rest is fetched from outside if there
 * is a key, or else painted as a motif. The drawing helpers return inner markup with its box, and
 * svgResponse alone adds the svg element and the final size.
 */
import { diceFor, type Box } from './canvas.ts';
import { drawFace, FACE } from './face.ts';
import { companyLogo, serviceLogo, titleLogo } from './logo.ts';
import { drawPoster, POSTER, setWords } from './poster.ts';
import { paint, paintAnything } from './scene.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';
import type { AnyTitle } from '../../demo/catalogue/lists.ts';
import { titleOfVideo } from '../../demo/catalogue/videos.ts';
import { fetchPicture, fetchThumbnail } from '../tmdb/realTmdb.ts';

type Drawing = { box: Box; svg: string };
type Options = { catalogue: Catalogue; tmdbKey?: string };

/**
 * These two are 16:9 and 4:3. Scenes work in such box units, whatever width the path asks for.
 */
const WIDE: Box = { width: 400, height: 225 };
const OLD_SCREEN: Box = { width: 400, height: 300 };

/** Pictures of titles, people and companies, drawn from the path that names them. */
export function handlePicture({ catalogue, tmdbKey }: Options, path: string) {
  // A path that does not match leaves both parts undefined and falls through to the thumbnail
  // pattern. File keeps its leading slash, which drawNamed and the outside address rely on.
  const [, size, file] = /^\/tmdb\/t\/p\/(\w+)(\/.+)$/.exec(path) ?? [];
  if (size && file) {
    const drawing = drawNamed(catalogue, file);
    if (!drawing && tmdbKey) return fetchPicture(`/t/p/${size}${file}`);
    // The digits after the first letter are the width: w300 gives 300. A size such as original
    // yields NaN and falls back to 500.
    return svgResponse(drawing ?? drawUnnamed(size, file), Number(size.slice(1)) || 500);
  }
  const [, key, name] = /^\/yt\/vi\/([\w-]+)\/(\w+)\.jpg$/.exec(path) ?? [];
  if (!key || !name) return new Response('No such picture', { status: 404 });
  const video = titleOfVideo(key);
  // Keys that begin with demo are drawn here even if no video is found for them, so they are not
  // requested from outside.
  if (!video && tmdbKey && !key.startsWith('demo')) return fetchThumbnail(`/vi/${key}/${name}.jpg`);
  return svgResponse(drawThumbnail(catalogue, key, name), name === 'default' ? 120 : 480);
}

/** The catalogue's own pictures: /<kind>-<id>-<number>.jpg. */
function drawNamed(catalogue: Catalogue, file: string): Drawing | null {
  const [, kind, idText, numberText] = /^\/([pbslf])-(\d+)-(\d+)\.jpg$/.exec(file) ?? [];
  const id = Number(idText);
  const number = Number(numberText);
  // Null tells handlePicture that the name is not in the catalogue's form, which opens the way to
  // the outside source. The two numbers are NaN at this point and go unused.
  if (!kind) return null;
  if (kind === 'f') return { box: FACE, svg: drawFace(catalogue.person(id), id, number) };
  if (kind === 'l') return drawLogo(catalogue, id, number);
  // Stills belong to a series, but their number may be below 11. Passing 11 makes titleOfPicture
  // choose the series where a film has the same id.
  const title = titleOfPicture(catalogue, id, kind === 's' ? 11 : number);
  if (kind === 'p') return drawAnyPoster(catalogue, title, id, number);
  const genres = title?.genres ?? ['adventure'];
  // A season of one genre would show the same few motifs over and over.
  const still = kind === 's' && paint(WIDE, [...genres, 'drama'], 'still', id, number);
  return { box: WIDE, svg: (still || paint(WIDE, genres, 'backdrop', id, number)).svg };
}

/** A film and a series share one id; the series' pictures count from 11. */
function titleOfPicture(catalogue: Catalogue, id: number, number: number): AnyTitle | undefined {
  const film = catalogue.film(id);
  const series = catalogue.series(id);
  return film && series ? (number > 10 ? series : film) : (film ?? series);
}

function drawAnyPoster(
  catalogue: Catalogue,
  title: AnyTitle | undefined,
  id: number,
  number: number,
): Drawing {
  if (title) {
    // Brings a sharing series' posters back to the usual numbers: 12 becomes 2 and 14 becomes 4,
    // so the wording rules of drawPoster apply. Numbers from 21 are season posters and must stay
    // as they are to remain wordless.
    const isShared = title.mediaType === 'tv' && catalogue.film(id) !== undefined;
    return { box: POSTER, svg: drawPoster(title, isShared && number < 21 ? number - 10 : number) };
  }
  const { svg, colors } = paint(POSTER, ['adventure'], 'poster', id, number);
  const collection = catalogue.collections.find((entry) => entry.id === id);
  if (!collection) return { box: POSTER, svg };
  const words = { name: collection.name, maker: `${collection.films.length} films` };
  return { box: POSTER, svg: svg + setWords(words, colors, diceFor('words', id)) };
}

function drawLogo(catalogue: Catalogue, id: number, number: number): Drawing {
  const service = catalogue.streamingServices.find((entry) => entry.id === id);
  if (service) return serviceLogo(service.name, service.color);
  // Networks come first, so a network wins over a studio with the same id. Streaming services were
  // tried before both.
  const company = [...catalogue.networks, ...catalogue.studios].find((entry) => entry.id === id);
  if (company) return companyLogo(company.name, id);
  return titleLogo(titleOfPicture(catalogue, id, number)?.name ?? 'Vondrel', id);
}

/** Any other path, such as those built into the app: a motif without words, or the one logo there. */
function drawUnnamed(size: string, file: string): Drawing {
  if (file.endsWith('.png')) return companyLogo('Filimo', 3);
  // Only these three widths get the wide box; other sizes are taken for upright pictures.
  const box = ['w300', 'w780', 'w1280'].includes(size) ? WIDE : POSTER;
  return { box, svg: paintAnything(box, file).svg };
}

function drawThumbnail(catalogue: Catalogue, key: string, name: string): Drawing {
  const box = name === 'mqdefault' ? WIDE : OLD_SCREEN;
  const video = titleOfVideo(key);
  const title =
    video && (video.mediaType === 'movie' ? catalogue.film(video.id) : catalogue.series(video.id));
  return {
    box,
    svg: title ? paint(box, title.genres, 'video', key).svg : paintAnything(box, key).svg,
  };
}

function svgResponse({ box, svg }: Drawing, width: number): Response {
  // Keeps the shape of the box: a poster of 200 by 300 asked for at 500 becomes 750 high. The
  // viewBox does the scaling, so the markup stays untouched.
  const height = Math.round((width * box.height) / box.width);
  const body =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" ` +
    `viewBox="0 0 ${box.width} ${box.height}">${svg}</svg>`;
  return new Response(body, {
    headers: {
      'content-type': 'image/svg+xml',
      'cache-control': 'public, max-age=86400',
      'access-control-allow-origin': '*',
      'cross-origin-resource-policy': 'cross-origin',
    },
  });
}
