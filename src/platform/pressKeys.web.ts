/** The space bar presses these like a button; the browser only handles its native controls. */
const PRESSED_BY_SPACE = '[role=checkbox], [role=radio], [role=switch], [role=tab], [role=option]';

document.addEventListener(
  'keydown',
  (event) => {
    const { target, key } = event;
    if (!(target instanceof HTMLElement) || !target.matches('div, span')) return;
    const presses =
      key === ' '
        ? target.matches(PRESSED_BY_SPACE)
        : key === 'Enter' && target.matches('[role=link]');
    if (!presses) return;
    // The page would scroll.
    event.preventDefault();
    if (!event.repeat) target.click();
  },
  // Capture phase: the focused pressable stops the event's propagation.
  true,
);
