/** What a deployment names in its copy of the page's first script: here the pages and contacts of an invented support. */
const page = (name: string) => `https://example.org/${name}`;

export const siteSettings = {
  stripeScriptUrl: 'service/stripe/v3.js',
  googleMapsUrl: 'service/maps/api.js',
  support: { phoneNumbers: { insideEgypt: '+20 2 5550 0100', outsideEgypt: '+1 202 555 0100' }, email: 'help@example.org' },
  links: {
    helpCenter: page('help'),
    helpCenterArabic: page('ar/help'),
    feedback: page('feedback'),
    feedbackArabic: page('ar/feedback'),
    releaseNotes: page('news'),
    updatesArabic: page('ar/news'),
    usersGroup: page('users'),
    usersGroupArabic: page('ar/users'),
    settingsArticle: page('help/settings'),
    memberFieldsArticle: page('help/profile-fields'),
    importArticle: page('help/import'),
    rolesArticle: page('help/roles'),
    newReview: page('reviews/new'),
  },
};
