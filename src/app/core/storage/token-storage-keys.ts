export const TokenStorageKeys = {
  verezezoLang: 'language',
  ACCESS_TOKEN: 'access_token',
  REFRESH_TOKEN: 'refresh_token',
  TOKEN_EXPIRES_IN: 'expires_in',
  REMEMBER_ME: 'remember_me',
} as const;
