/** An element that had the focus, and where it stands: a range stays there when its content is removed. */
type Stop = { element: HTMLElement; place: Range };

/** The latest first. */
let trail: Stop[] = [];
const TRAIL_LENGTH = 100;
/** What has the focus, until the member presses something else. */
let current: HTMLElement | null = null;

document.addEventListener('focusin', ({ target }) => {
  if (!(target instanceof HTMLElement)) return;
  current = target;
  const place = document.createRange();
  place.selectNode(target);
  const earlier = remainingStops().filter(({ element }) => element !== target);
  trail = [{ element: target, place }, ...earlier.slice(0, TRAIL_LENGTH)];
});
document.addEventListener(
  'pointerdown',
  ({ target }) => {
    if (target instanceof Node && !current?.contains(target)) current = null;
  },
  true,
);

/** Forgets those that were removed with their whole screen or sheet. */
function remainingStops(): Stop[] {
  const scopeOf = ({ element }: Stop) => element.closest('[data-screen], [aria-modal], dialog');
  trail = trail.filter((stop) => scopeOf(stop)?.isConnected !== false);
  return trail;
}

function takesFocus(element: HTMLElement): boolean {
  if (!element.closest('[aria-hidden=true]')) element.focus({ preventScroll: true });
  return document.activeElement === element;
}

/** Focuses an element that isn't a control, so that reading, tabbing and scrolling go on there. */
export function focusArea(area: HTMLElement): boolean {
  area.tabIndex = -1;
  area.style.setProperty('outline', 'none', 'important');
  return takesFocus(area);
}

const AREA = 'div:not([tabindex="0"])';

/** Once the element is removed, what has taken its place gets the focus, or else what surrounded it. */
function returnTo({ element, place }: Stop): boolean {
  // A phone would open its keyboard for a text field, so only what surrounds that gets the focus.
  if (element.isConnected && !element.matches('input, textarea')) return takesFocus(element);
  const parent = place.startContainer;
  if (!(parent instanceof HTMLElement)) return false;
  // Never a control: a second press of Enter would activate it.
  return [parent.childNodes[place.startOffset], parent.closest(AREA)].some(
    (area) => area instanceof HTMLElement && area.matches(AREA) && focusArea(area),
  );
}

/** Puts the focus where it was on a screen or sheet that is shown again, and on a new screen as a whole. */
export function focusScreen(screen: HTMLElement): boolean {
  const stops = remainingStops().filter(({ place }) => screen.contains(place.startContainer));
  return stops.some(returnTo) || takesFocus(screen);
}

/** Screens and sheets, those on top last. Firefox knows the selector `:has` only since version 121. */
const layers = () =>
  [...document.querySelectorAll<HTMLElement>('[data-screen], [aria-modal]')].filter(
    (layer) => !layer.querySelector('[data-screen]'),
  );

/**
 * A browser drops the focus when what has it is disabled or removed. Here a disabled button keeps it. After
 * a removal it goes to what has taken the place, and after a sheet to what opened that.
 */
new MutationObserver((changes) => {
  for (const { target } of changes) {
    if (target !== current || !(target instanceof HTMLButtonElement) || !target.disabled) continue;
    // React ignores the presses of a disabled button without the attribute too.
    target.disabled = false;
    takesFocus(target);
  }
  if (document.activeElement !== document.body || !current || current.isConnected) return;
  current = null;
  layers().reverse().some(focusScreen);
}).observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] });

// Without the attribute, a click on such a button would reach the control around it.
document.addEventListener(
  'click',
  (event) => {
    if (event.target instanceof Element && event.target.closest('button[aria-disabled=true]'))
      event.stopPropagation();
  },
  true,
);
