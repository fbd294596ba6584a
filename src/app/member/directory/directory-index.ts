import { SpellingUtility, typedTest } from '@app/core/utilities/spelling.utility';
import type { MemberDirectoryEntry } from './directory-records';

const spelling = new SpellingUtility();

/** The whole directory, prepared once so that every search is a plain comparison. */
export class DirectoryIndex {
  private readonly names = new Map<MemberDirectoryEntry, string[]>();
  private sortedFamilies?: MemberDirectoryEntry[][];

  constructor(
    private readonly members: readonly MemberDirectoryEntry[],
    private readonly locale?: string,
  ) {
    for (const one of members) this.names.set(one, [one.CleanedFullName.toLowerCase(), spelling.sentenceCorrector(one.FullName)]);
  }

  individuals(text: string): MemberDirectoryEntry[] {
    return this.members.filter(this.matches(text));
  }

  /** Whole families, each with its head first. One of which a single person is listed is none. */
  families(text: string): MemberDirectoryEntry[][] {
    const matches = this.matches(text);
    return (this.sortedFamilies ??= this.allFamilies()).filter((family) => family.some(matches));
  }

  private matches(text: string): (member: MemberDirectoryEntry) => boolean {
    const isNamed = typedTest(spelling.sentenceCorrector(text));
    return (member) => this.names.get(member)!.some(isNamed);
  }

  private allFamilies(): MemberDirectoryEntry[][] {
    const byId = new Map<number, MemberDirectoryEntry[]>();
    for (const one of this.members) if (one.FamilyId) byId.set(one.FamilyId, [...(byId.get(one.FamilyId) ?? []), one]);
    const { compare } = new Intl.Collator(this.locale);
    return [...byId.values()]
      .filter((family) => family.length > 1)
      .map((family) => family.sort((a, b) => a.FamilyRole - b.FamilyRole))
      .sort(([a], [b]) => compare(a.FullName, b.FullName));
  }
}
