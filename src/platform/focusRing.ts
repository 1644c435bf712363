// The system draws its own focus highlight around native controls.
export {};
