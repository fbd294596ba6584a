import { ServiceType } from '@app/core/enums/enums';
import type { UserChurchServiceDto } from '../records/ministry';

/** Cards under one heading: a church service's name, a text's key, or none. */
export interface ServiceBlock {
  name?: string;
  titleKey?: string;
  cards: UserChurchServiceDto[];
}

/** The blocks that stand under a top node. The fourth level is listed with the third; deeper ones aren't shown. */
export function blocksBelow(top: UserChurchServiceDto): ServiceBlock[] {
  const below = (node: UserChurchServiceDto) => node.ChildrenChurchServices;
  const branches = below(top)
    .filter((child) => below(child).length > 0)
    .map((child) => ({ name: child.ChurchServiceName, cards: [child, ...below(child), ...below(child).flatMap(below)] }));
  const childless = (type: ServiceType) => below(top).filter((child) => below(child).length === 0 && child.ServiceType === type);
  const leaves: ServiceBlock[] =
    top.ServiceType === ServiceType.Diocese
      ? [
          { titleKey: 'services.churches', cards: childless(ServiceType.Church) },
          { titleKey: 'services.ministries', cards: childless(ServiceType.Ministry) },
        ]
      : [{ cards: childless(ServiceType.Ministry) }];
  return [...branches, ...leaves.filter(({ cards }) => cards.length > 0)];
}
