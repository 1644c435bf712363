/** A modal loses its dialog role while another lies over it; screen readers must then skip it. */
export function hideCoveredModals(): void {
  new MutationObserver((changes) => {
    for (const { target } of changes) {
      if (!(target instanceof Element) || !target.hasAttribute('aria-modal')) continue;
      if (target.hasAttribute('role')) target.removeAttribute('aria-hidden');
      else target.setAttribute('aria-hidden', 'true');
    }
  }).observe(document.body, { subtree: true, attributeFilter: ['role'] });
}
