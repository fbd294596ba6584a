import { ChurchServiceFeatureStatus } from '@app/core/enums/enums';

const { On, Off, Disable } = ChurchServiceFeatureStatus;

/** One feature switch of a church service. */
export interface ChurchServiceFeatureDto {
  ConstructSlug: string;
  /** The feature that this one depends on; empty at the top level. */
  ParentFeatureSlug: string | null;
  Description: string;
  IsFeatureChecked: boolean;
  /** The switch can't be changed. */
  IsFeatureDisabled: boolean;
  Status: ChurchServiceFeatureStatus;
}

type Features = readonly ChurchServiceFeatureDto[];

/** As a screen first shows them: a feature whose parent is off can't be changed. */
export function withLockedChildren(features: Features): ChurchServiceFeatureDto[] {
  return features.map((feature) => {
    const parent = features.find((one) => one.ConstructSlug === feature.ParentFeatureSlug);
    return { ...feature, IsFeatureDisabled: feature.IsFeatureDisabled || (!!parent && !parent.IsFeatureChecked) };
  });
}

/** Turning a feature off turns off and locks its direct children; turning it on gives them the locks they were loaded with. */
export function withSwitchTurned(features: Features, asLoaded: Features, slug: string, isOn: boolean): ChurchServiceFeatureDto[] {
  return features.map((feature) => {
    if (feature.ConstructSlug === slug) return { ...feature, IsFeatureChecked: isOn };
    if (feature.ParentFeatureSlug !== slug) return feature;
    if (!isOn) return { ...feature, IsFeatureChecked: false, IsFeatureDisabled: true };
    const loaded = asLoaded.find((one) => one.ConstructSlug === feature.ConstructSlug);
    return { ...feature, IsFeatureDisabled: loaded?.IsFeatureDisabled ?? false };
  });
}

/** As they are saved. */
export function withStatusOfSwitches(features: Features): ChurchServiceFeatureDto[] {
  return features.map((one) => (one.Status === Disable ? one : { ...one, Status: one.IsFeatureChecked ? On : Off }));
}

/** As Reset shows them. */
export function withSwitchesOfStatus(features: Features): ChurchServiceFeatureDto[] {
  return features.map((one) => ({ ...one, IsFeatureChecked: one.Status === On }));
}
