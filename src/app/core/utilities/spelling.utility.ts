import { BaseUtility } from '../base/base-utility';

export class SpellingUtility extends BaseUtility {}
