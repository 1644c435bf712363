/* global jest */
// A journey takes as long as a quick person would.
jest.setTimeout(90_000);
