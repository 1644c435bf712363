import { TitleNotFound } from './TitleNotFound';

/** The page of a series or film. */
export function ShowDetailScreen() {
  return <TitleNotFound text="Couldn't load this title." goBackLabel="Go Back" />;
}
