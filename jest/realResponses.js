/* global beforeAll */
// Responses of a real backend arrive outside `act`, which React would report.
beforeAll(() => {
  globalThis.IS_REACT_ACT_ENVIRONMENT = false;
});
