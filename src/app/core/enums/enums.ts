/** The codes that travel between the program and the server, each by its name and all of them as `Enums`. */
export * from './all';
export * as Enums from './all';
export * from './enumeration';
