// A phone's keyboard presses whatever has the focus.
export {};
