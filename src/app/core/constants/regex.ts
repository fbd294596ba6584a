/** Patterns are tested against the whole value as typed: anchors stand only where a pattern needs them. */
export const Regex = {
  phoneNumberRegex: /^(?=.*?[0-9])[0-9+()\s-]*$/,
  egyptMobileNumberRegex: /^(010|011|012|015)\d+/,
  numbersRegex: /^\d+$/,
  bookingRegex: /^b[0-9]*$/,
  /** The characters besides digits that a phone-number field lets through. */
  phoneNumberAllowedSpecialChars: '+()- ',
  nonWhiteSpace: /\S/,
  userNameRegex: /^[A-Za-z0-9]+(?:[-._@+][A-Za-z0-9]+)*$/,
  emailRegex:
    /^(([^<>()[\]\\.,;:\s@"]+(\.[^<>()[\]\\.,;:\s@"]+)*)|(".+"))@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\])|(([a-zA-Z\-0-9]+\.)+[a-zA-Z]{2,}))$/,
  /** The look-ahead finds the host's point once, so a long text can't make the test run away. */
  urlRegex: /^https?:\/\/(?=[\w.-]+\.[\w.-].)[\w\-._~:/?#[\]@!$&'()*+,;%=]+$/,
  arabicCharRegex: /^[ \u0600-\u06FF\u0750-\u077F]*$/,
  /** A text of several lines is searched whole. */
  notContainUrl: /^(?!.*(?:ht|f)tps?:\/\/[0-9a-zA-Z])/s,
  minOneLowerCharacterRegex: /^(?=.*?[a-z])/,
  minOneUpperCharacterRegex: /^(?=.*?[A-Z])/,
  minOneDigitCharacterRegex: /^(?=.*?[0-9])/,
  minOneSpecialCharacterRegex: /^(?=.*?[ !"#$%&'()*+,\-./:;<=>?@[\]^_`{|}~])/,
  selfCheckinRegex: /^c-[A-Za-z0-9]*$/,
  domain: /^(https?:\/\/)?(\.)?([^/]+)/,
} as const;
