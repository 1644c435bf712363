import { useEffect, useState } from 'react';

const SEARCH_DEBOUNCE_MS = 350;

/** A search field's text, and the query that follows it once typing pauses. */
export function useSearchText() {
  const [text, setText] = useState('');
  const [query, setQuery] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setQuery(text.trim()), SEARCH_DEBOUNCE_MS);
    return () => clearTimeout(timer);
  }, [text]);

  /** Empties both at once. */
  function reset() {
    setText('');
    setQuery('');
  }
  return { text, setText, query, reset };
}

export type SearchText = ReturnType<typeof useSearchText>;
