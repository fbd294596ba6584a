import { booleanAttribute, Directive, ElementRef, inject, Input } from '@angular/core';
import { Paths } from '@app/core/constants/fields';
import { reducedPicture } from '@app/core/utilities/reduced-picture';
import { FileAddressService } from './file-address.service';

/** What the server writes for somebody without a photo. */
const NO_PHOTO = 'Unknown';

/** Shows a stored picture, and the default one when there is none or it can't be loaded. */
@Directive({
  selector: 'img[pnSrc]',
  host: { '[src]': 'shown', '[alt]': 'alt', '(error)': 'isBroken = true' },
})
export class SrcDirective {
  /** Asks the file store for a smaller copy. */
  @Input({ transform: booleanAttribute }) resize = false;
  /** The default picture is a church instead of a person. */
  @Input({ transform: booleanAttribute }) churchPhoto = false;
  /** "true" for a picture of the program's own. */
  @Input() isLocal?: string;
  /** The picture's place passes from one person to another. */
  @Input({ transform: booleanAttribute }) passesOn = false;
  @Input() alt = '';
  protected isBroken = false;
  private path?: string | null;
  private readonly files = inject(FileAddressService);
  private readonly image = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  @Input() set pnSrc(path: string | null | undefined) {
    const before = this.passesOn && this.shown;
    this.path = path;
    this.isBroken = false;
    // The browser would go on showing the photo of the one until it has that of the other.
    if (before && before !== this.shown) this.image.removeAttribute('src');
  }

  protected get shown(): string {
    return this.isBroken ? this.defaultPicture : this.address;
  }

  private get defaultPicture(): string {
    return this.churchPhoto ? Paths.ChurchDefaultPhoto : Paths.DefaultPhoto;
  }

  private get address(): string {
    if (!this.path || this.path === NO_PHOTO) return this.defaultPicture;
    if (this.isLocal === 'true') return this.path;
    const address = this.files.of(this.path);
    return this.resize ? reducedPicture(address) : address;
  }
}
