import type { ChurchServiceFeatureDto } from '@app/admin/records/church-service-feature';
import { Constants } from '@app/core/constants/constants';
import { ChurchServiceFeatureStatus } from '@app/core/enums/enums';
import type { Role } from '../account/records';
import type { Call } from '../framework/call';
import * as is from '../framework/schema';
import type { Store } from '../framework/store';
import type { Text } from '../framework/text';
import { isInService, withParents } from './hierarchy';
import { ChurchService, churchServices } from './records';

const { Constructs } = Constants.Security;
const { On, Off, Disable } = ChurchServiceFeatureStatus;

/** What a church service can do without. A feature is named by the construct of its permissions. */
const features: { slug: string; parent?: string; text: Text }[] = [
  { slug: Constructs.ScheduleDates, text: { en: 'Events', ar: 'الأحداث' } },
  { slug: Constructs.Calendar, parent: Constructs.ScheduleDates, text: { en: 'Calendar', ar: 'التقويم' } },
  { slug: Constructs.FollowUp, text: { en: 'Follow Up', ar: 'الافتقاد' } },
  { slug: Constructs.Forms, text: { en: 'Forms', ar: 'الاستمارات' } },
  { slug: Constructs.Contributions, text: { en: 'Contributions', ar: 'العطاء' } },
  { slug: Constructs.Posts, text: { en: 'Articles', ar: 'المقالات' } },
  { slug: Constructs.Confessions, text: { en: 'Confessions', ar: 'الاعترافات' } },
  { slug: Constructs.WaitingList, parent: Constructs.Confessions, text: { en: 'Waiting List', ar: 'قائمة الانتظار' } },
  { slug: Constructs.ConfessionsNotes, parent: Constructs.Confessions, text: { en: 'Confession Notes', ar: 'ملاحظات الاعتراف' } },
  {
    slug: Constructs.SpritualExercises,
    parent: Constructs.Confessions,
    text: { en: 'Spiritual Exercises', ar: 'التداريب الروحية' },
  },
];

export const sentFeatures = is.list(
  is.record({ ConstructSlug: is.text(50), Status: is.oneOf(ChurchServiceFeatureStatus, On) }),
  100,
);

/** The role as it works in the church service: without the permissions of what is switched off there or above. */
export function withFeaturesOf(store: Store, service: Readonly<ChurchService>, role: Readonly<Role>): Readonly<Role> {
  const off = switchedOff(withParents(store, service));
  if (off.length === 0) return role;
  return { ...role, Permissions: Object.fromEntries(Object.entries(role.Permissions).filter(([slug]) => !off.includes(slug))) };
}

/** For timed work, which has no role to ask. */
export function isFeatureOn(store: Store, service: Readonly<ChurchService>, construct: string): boolean {
  return !switchedOff(withParents(store, service)).includes(construct);
}

/** For what visitors reach by a link, and members without a permission of their own. */
export function isOffered(store: Store, serviceId: number, construct: string): boolean {
  const service = store.get(churchServices, serviceId);
  return !!service && isInService(store, serviceId) && isFeatureOn(store, service, construct);
}

/** The switches of a church service below `parent`; what is off above can't be turned on. */
export function featureSwitches(call: Call, ownOff: readonly string[], parent: Readonly<ChurchService> | undefined) {
  const offAbove = parent ? switchedOff(withParents(call.store, parent)) : [];
  return features.map(({ slug, parent, text }): ChurchServiceFeatureDto => {
    const Status = offAbove.includes(slug) ? Disable : ownOff.includes(slug) ? Off : On;
    return {
      ConstructSlug: slug,
      ParentFeatureSlug: parent ?? null,
      Description: call.say(text),
      IsFeatureChecked: Status === On,
      IsFeatureDisabled: Status === Disable,
      Status,
    };
  });
}

/** What is off after a save. A switch that wasn't sent, or couldn't be changed, stays as it was. */
export function featuresOff(sent: is.Output<typeof sentFeatures>, before: readonly string[]): string[] {
  const isOff = (slug: string) => {
    const status = sent.find((one) => one.ConstructSlug === slug)?.Status ?? Disable;
    return status === Disable ? before.includes(slug) : status === Off;
  };
  return features.filter(({ slug, parent }) => isOff(slug) || (parent && isOff(parent))).map(({ slug }) => slug);
}

function switchedOff(places: Readonly<ChurchService>[]): string[] {
  return places.flatMap((place) => [...place.FeaturesOff, ...(place.IsElectionEnabled ? [] : [Constructs.Election])]);
}
