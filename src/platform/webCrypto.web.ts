// Every browser has it.
export {};
