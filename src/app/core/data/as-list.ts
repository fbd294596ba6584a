import { map } from 'rxjs';

/** For the methods that answer a list: where it is empty, null may come or nothing, and in place of a bare list a refusal's record. */
export const asList = <Item>() => map((answer: unknown) => (Array.isArray(answer) ? (answer as Item[]) : []));
