/** The version of these files, and the shells that they expect. */
export const appVersions = { app: '1.0.0', android: '1.0.0', ios: '1.0.0' } as const;
