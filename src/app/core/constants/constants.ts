/** The fixed values that the whole program shares, read as `Constants.Group.entry`. */
export * as Constants from './groups';
