/*
 * Describes the main demo account: its sign-in person, its profile and the answers of its taste
 * wizard. Titles and people are looked up in the catalogue by label, so their ids, names and image
 * paths agree with the rest of the demo data. Dates count back from the catalogue's start.
 */
import { type Account, portrait } from '../accounts/account.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { daysAgo } from '../moments.ts';

/** Titles that she named as favourites in the taste wizard. */
const FAVOURITES = ['S18', 'S17', 'F01', 'F21', 'F27', 'S25'];

/** The main account, in which every screen has something to show. */
export function mina(catalogue: Catalogue): Account {
  // The account is 426 days old, and onboarding_completed_at falls on that same day, half an hour
  // after 11:00 UTC. Change both numbers together.
  const { start } = catalogue;
  const show = catalogue.byLabel('S07');
  return {
    name: 'demo',
    joined: 426,
    person: { name: 'Mina', full_name: 'Mina Rahimi' },
    profile: {
      username: 'mina',
      display_name: 'Mina Rahimi',
      avatar_url: portrait(7_000_119),
      bio: 'Slow mysteries, fast comedies, tea in between.',
      backdrop_path: show.backdropPath,
      backdrop_title: show.name,
      social_links: [
        { type: 'website', url: 'https://example.com/mina' },
        { type: 'imdb', url: 'https://www.imdb.com/user/ur0000000' },
      ],
      date_of_birth: '1994-03-21',
      date_of_birth_updated_at: daysAgo(start, 10),
      last_seen_trailers_at: daysAgo(start, 5),
      onboarding_completed_at: daysAgo(start, 426, 30),
      taste_dealbreakers: ['musicals'],
      onboarding_preferences: tasteAnswers(catalogue),
    },
  };
}

/**
 * The wizard was completed 60 days ago, long after the onboarding. Its dealbreakers repeat
 * taste_dealbreakers in the profile, so the two need to stay equal.
 */
function tasteAnswers(catalogue: Catalogue) {
  const person = (label: `P${string}`, role: 'actor' | 'director') => {
    const { id, name, profilePath } = catalogue.personByLabel(label);
    return { id, name, profile_path: profilePath, role };
  };
  return {
    flow: 'taste_wizard',
    genres: ['mystery', 'drama', 'comedy', 'scifi', 'crime'],
    providers: ['netflix', 'max', 'crunchyroll'],
    favorites: FAVOURITES.map((label) => {
      // The same six titles carry is_favorite in minaFilms and minaSeries. A label added here
      // needs that mark there too, or the wizard and the library disagree.
      const title = catalogue.byLabel(label);
      return {
        id: title.id,
        mediaType: title.mediaType,
        title: title.name,
        poster_path: title.posterPath,
        watched: true,
      };
    }),
    people: [
      person('P01', 'actor'),
      person('P02', 'director'),
      person('P03', 'actor'),
      person('P04', 'director'),
    ],
    dealbreakers: ['musicals'],
    completed_at: daysAgo(catalogue.start, 60),
  };
}
