import { useState } from 'react';

import { useArrangeBy } from './arrange/useArrangeBy';
import { useCategoryFilter } from './categories/useCategoryFilter';

/** The lists' category and sort order, and the sheets that choose them. */
export function useLibraryArrangement() {
  const order = useArrangeBy('library');
  const filter = useCategoryFilter();
  const [openSheet, setOpenSheet] = useState<'arrange' | 'category' | null>(null);
  return {
    order,
    filter,
    openSheet,
    openArrangeSheet: () => setOpenSheet('arrange'),
    openCategorySheet: () => setOpenSheet('category'),
    closeSheet: () => setOpenSheet(null),
  };
}

export type LibraryArrangement = ReturnType<typeof useLibraryArrangement>;
