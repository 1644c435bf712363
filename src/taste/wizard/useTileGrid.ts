import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** Divides a grid's width into at least two columns. `tile` is null until the grid is measured. */
export function useTileGrid(minTile: number, gap: number) {
  const [width, setWidth] = useState(0);
  const columns = Math.max(2, Math.floor((width + gap) / (minTile + gap)));
  return {
    // Rounded down: tiles that add up to a fraction more than the row would wrap.
    onLayout: (event: LayoutChangeEvent) => setWidth(Math.floor(event.nativeEvent.layout.width)),
    tile: width ? Math.floor((width - gap * (columns - 1)) / columns) : null,
  };
}
