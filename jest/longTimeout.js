/* global jest */
// Tests that wait for a server or a browser get the time that these need on a busy machine.
jest.setTimeout(90_000);
