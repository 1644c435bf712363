import './focusRing.web.css';

let wasClicked = false;
document.addEventListener('pointerdown', () => (wasClicked = true), true);
document.addEventListener(
  'keydown',
  ({ isTrusted }) => {
    // The Escape that stands for the browser's back button is no key press.
    if (!isTrusted) return;
    wasClicked = false;
    document.activeElement?.removeAttribute('data-clicked');
  },
  true,
);

// Safari also shows the ring on what a script focuses after a click, such as a dialog's first button.
document.addEventListener('focusin', ({ target }) => {
  if (target instanceof Element) target.toggleAttribute('data-clicked', wasClicked);
});
