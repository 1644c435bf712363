import { useEffect, useLayoutEffect } from 'react';

import type { RailRef } from './useRailInput';

/** A mouse that moves less than this is clicking. */
const DRAG_THRESHOLD = 6;
const TAB_STOPS = '[tabindex="0"], button:not([disabled]), a[href], input';

// Swiping on at the end of a row is not meant to leave the page. Chromium asks only the root element.
document.addEventListener('pointerover', ({ target }) => {
  const isOnRow = target instanceof Element && target.closest('[data-rail]');
  document.documentElement.style.overscrollBehaviorX = isOnRow ? 'contain' : '';
});

/** Lets a mouse drag a horizontal row, and a keyboard reach it. */
export function useRailInput(rail: RailRef): void {
  useEffect(() => {
    const element = rail.current?.getScrollableNode();
    return element instanceof HTMLElement ? enableDragging(element) : undefined;
  }, [rail]);

  // Tabbing through its controls scrolls a row; one without controls is a tab stop itself.
  useLayoutEffect(() => {
    const element = rail.current?.getScrollableNode();
    if (!(element instanceof HTMLElement)) return;
    element.dataset.rail = '';
    // Without it the browser leaves a control where only its edge is visible.
    element.style.scrollPadding = '0 33%';
    if (element.querySelector(TAB_STOPS)) element.removeAttribute('tabindex');
    else element.setAttribute('tabindex', '0');
  });
}

function enableDragging(element: HTMLElement): () => void {
  const listeners = new AbortController();
  const options = { signal: listeners.signal, capture: true };
  let start: { x: number; scrollLeft: number } | null = null;
  let dragged = false;

  function onDown(event: PointerEvent) {
    if (event.pointerType !== 'mouse' || event.button !== 0) return;
    if (element.scrollWidth <= element.clientWidth) return;
    if (event.target instanceof Element && event.target.closest('[role=slider]')) return;
    start = { x: event.clientX, scrollLeft: element.scrollLeft };
    window.addEventListener('pointermove', onMove, options);
    window.addEventListener('pointerup', onUp, options);
    window.addEventListener('pointercancel', onUp, options);
  }
  function onMove(event: PointerEvent) {
    if (!start) return;
    const distance = event.clientX - start.x;
    if (!dragged && Math.abs(distance) < DRAG_THRESHOLD) return;
    dragged = true;
    element.style.userSelect = 'none';
    element.scrollLeft = start.scrollLeft - distance;
  }
  function onUp() {
    start = null;
    window.removeEventListener('pointermove', onMove, options);
    window.removeEventListener('pointerup', onUp, options);
    window.removeEventListener('pointercancel', onUp, options);
    element.style.userSelect = '';
    // The click that ends a drag is dispatched before this timer fires.
    setTimeout(() => (dragged = false));
  }
  function onClick(event: MouseEvent) {
    if (!dragged) return;
    event.stopPropagation();
    event.preventDefault();
  }

  element.addEventListener('pointerdown', onDown, options);
  element.addEventListener('click', onClick, options);
  // The browser would drag a picture out of the row.
  element.addEventListener('dragstart', (event) => event.preventDefault(), options);
  return () => listeners.abort();
}
