/* global jest */
// Tests that wait for a server or a browser need more time on a busy machine.
jest.setTimeout(180_000);
