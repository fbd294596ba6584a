import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  NgZone,
  OnDestroy,
  ViewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import SignaturePad, { PointGroup } from 'signature_pad';
import { AttachmentType } from '@app/core/enums/enums';
import type { Attachment } from '../../attachments/attachment';
import { SrcDirective } from '../../images/src.directive';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';
import { FieldMessageComponent } from '../field-message.component';

/** A signature drawn with a finger or the mouse, or a typed name; the value holds either as a picture. */
@Component({
  selector: 'pn-signature',
  imports: [FieldLabelComponent, FieldMessageComponent, SrcDirective, TranslatePipe],
  templateUrl: './signature-field.component.html',
  styleUrl: './signature-field.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SignatureFieldComponent extends FieldControlBase<Attachment | null | undefined> implements AfterViewInit, OnDestroy {
  @ViewChild('canvas', { static: true }) private readonly canvas!: ElementRef<HTMLCanvasElement>;
  private readonly zone = inject(NgZone);
  private pad?: SignaturePad;
  private isDrawnHere = false;
  /** As it was typed. */
  protected typed = '';
  private readonly sizes = new ResizeObserver(() => this.fit());

  /** A signature from before has no strokes here: it shows as a picture until it is cleared. */
  protected get storedPicture(): string {
    return this.isDrawnHere ? '' : (this.value?.Path ?? '');
  }

  /** Outside the zone: each move of the finger would have the whole page checked for changes. */
  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      // The white belongs to the picture: a phone that darkens the page darkens any other, and the ink would be black on black.
      this.pad = new SignaturePad(this.canvas.nativeElement, { backgroundColor: '#fff' });
      this.pad.addEventListener('endStroke', () => this.zone.run(() => this.endStroke()));
      this.sizes.observe(this.canvas.nativeElement);
    });
  }

  ngOnDestroy(): void {
    this.sizes.disconnect();
    this.pad?.off();
  }

  override setValue(value: Attachment | null | undefined): void {
    if (!value) this.empty();
  }

  clear(): void {
    this.empty();
    this.value = null;
    this.touch();
  }

  /** For whoever can't draw. */
  protected write(name: string): void {
    this.empty();
    this.typed = name;
    if (!name.trim()) return this.clear();
    this.drawName();
    this.storeSignature();
  }

  /** A dot alone is a slip, such as the second tap on a button that has moved away. */
  private endStroke(): void {
    if (this.pad!.toData().some(({ points }) => points.length > 1)) return this.storeSignature();
    this.pad!.clear();
    this.drawName();
  }

  private empty(): void {
    this.typed = '';
    this.pad?.clear();
  }

  private drawName(): void {
    const canvas = this.canvas.nativeElement;
    const { clientWidth: width, clientHeight: height } = canvas;
    const pen = canvas.getContext('2d')!;
    Object.assign(pen, {
      font: 'italic 3rem cursive',
      fillStyle: this.pad!.penColor,
      textAlign: 'center',
      textBaseline: 'middle',
    });
    pen.fillText(this.typed.trim(), width / 2, height / 2, width * 0.9);
  }

  private storeSignature(): void {
    this.isDrawnHere = true;
    this.value = { AttachmentType: AttachmentType.Signature, Path: this.pad!.toDataURL() };
    this.canvas.nativeElement.dispatchEvent(new Event('change'));
  }

  /** A canvas loses its drawing with each change of its size, so the strokes are drawn again. */
  private fit(): void {
    const canvas = this.canvas.nativeElement;
    const { clientWidth, clientHeight } = canvas;
    const dots = window.devicePixelRatio || 1;
    if (!clientWidth || canvas.width === Math.round(clientWidth * dots)) return;
    canvas.width = Math.round(clientWidth * dots);
    canvas.height = Math.round(clientHeight * dots);
    canvas.getContext('2d')!.scale(dots, dots);
    this.pad!.fromData(within(clientWidth, this.pad!.toData()));
    this.drawName();
  }
}

/** On a phone that was turned upright the signature would reach over the edge. */
function within(width: number, strokes: PointGroup[]): PointGroup[] {
  const end = Math.max(...strokes.flatMap(({ points }) => points.map(({ x }) => x)));
  const scale = Math.min(1, width / end);
  return strokes.map((stroke) => ({
    ...stroke,
    points: stroke.points.map((point) => ({ ...point, x: point.x * scale, y: point.y * scale })),
  }));
}
