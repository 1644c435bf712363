import type { RefObject } from 'react';

export type RailRef = RefObject<{ getScrollableNode(): unknown } | null>;

/** A phone scrolls a horizontal row by touch; only a browser needs help. */
export function useRailInput(_rail: RailRef): void {}
