import { AfterViewInit, ChangeDetectionStrategy, Component, ElementRef, inject, ViewChild } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalTemplateComponent } from '../dialogs/modal-template.component';
import { IconComponent } from '../icon/icon.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';
import { PhotoView } from './photo-view';

export interface PhotoCropData {
  photo: ImageBitmap;
  /** The sides of the round frame and of the area around it, in pixels. The picture gets the frame's size. */
  frame: number;
  area: number;
}

/** How far one press of an arrow key moves the photo, in pixels. */
const STEP = 5;
const MOVES: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-STEP, 0],
  ArrowRight: [STEP, 0],
  ArrowUp: [0, -STEP],
  ArrowDown: [0, STEP],
};

/** Moves, turns and enlarges a photo under a round frame; closes with the framed part as a square picture. */
@Component({
  imports: [IconComponent, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  templateUrl: './photo-crop-dialog.component.html',
  styleUrl: './photo-crop-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PhotoCropDialogComponent implements AfterViewInit {
  protected readonly data = inject<PhotoCropData>(MAT_DIALOG_DATA);
  protected readonly view = new PhotoView(this.data.photo, this.data.frame);
  /** Sharp on screens with more dots than pixels. */
  protected readonly dots = this.data.area * (window.devicePixelRatio || 1);
  @ViewChild('canvas', { static: true }) private readonly canvas!: ElementRef<HTMLCanvasElement>;
  private readonly dialog = inject<MatDialogRef<PhotoCropDialogComponent, string>>(MatDialogRef);
  private readonly fingers = new Map<number, PointerEvent>();

  /** The canvas has its size by now; a change of it would wipe the picture. */
  ngAfterViewInit(): void {
    this.draw();
  }

  protected draw(): void {
    this.view.draw(this.canvas.nativeElement, (this.dots * this.data.frame) / this.data.area);
  }

  protected zoomTo(zoom: number): void {
    this.view.zoom = zoom;
    this.draw();
  }

  protected turn(quarters: 1 | -1): void {
    this.view.turn(quarters);
    this.draw();
  }

  protected startDrag(event: PointerEvent): void {
    this.canvas.nativeElement.setPointerCapture(event.pointerId);
    this.fingers.set(event.pointerId, event);
  }

  /** One finger or the mouse moves the photo, two fingers also change its size. */
  protected drag(event: PointerEvent): void {
    const before = this.fingers.get(event.pointerId);
    if (!before) return;
    const distance = this.distance();
    this.fingers.set(event.pointerId, event);
    const count = this.fingers.size;
    this.view.move((event.clientX - before.clientX) / count, (event.clientY - before.clientY) / count);
    if (count === 2) this.view.enlarge(this.distance() / distance);
    this.draw();
  }

  protected release({ pointerId }: PointerEvent): void {
    this.fingers.delete(pointerId);
  }

  /** The wheel alone scrolls the dialog. */
  protected wheel(event: WheelEvent): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    this.zoomTo(this.view.zoom - event.deltaY / 500);
  }

  protected press(event: KeyboardEvent): void {
    const move = MOVES[event.key];
    if (!move) return;
    event.preventDefault();
    this.view.move(...move);
    this.draw();
  }

  protected apply(): void {
    const picture = document.createElement('canvas');
    picture.width = picture.height = this.data.frame;
    this.view.draw(picture, this.data.frame);
    this.dialog.close(picture.toDataURL());
  }

  protected cancel(): void {
    this.dialog.close();
  }

  private distance(): number {
    const [one, other] = [...this.fingers.values()];
    return other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 0;
  }
}
