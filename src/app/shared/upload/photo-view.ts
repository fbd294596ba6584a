/** How many times the smallest zoom a person can come closer. */
const CLOSEST = 5;

/** A photo under a frame that it always fills. Distances are in pixels of the frame. */
export class PhotoView {
  private readonly smallest: number;
  private x = 0;
  private y = 0;
  private quarterTurns = 0;
  private scale: number;

  constructor(
    private readonly photo: ImageBitmap,
    private readonly frame: number,
  ) {
    this.smallest = this.scale = frame / Math.min(photo.width, photo.height);
  }

  /** From 0, the whole photo, to 1. */
  get zoom(): number {
    return Math.log(this.scale / this.smallest) / Math.log(CLOSEST);
  }

  set zoom(zoom: number) {
    const scale = this.smallest * CLOSEST ** Math.min(1, Math.max(0, zoom));
    const growth = scale / this.scale;
    this.scale = scale;
    // What is in the middle of the frame stays there.
    this.place(this.x * growth, this.y * growth);
  }

  enlarge(factor: number): void {
    this.zoom += Math.log(factor) / Math.log(CLOSEST);
  }

  move(byX: number, byY: number): void {
    this.place(this.x + byX, this.y + byY);
  }

  turn(quarters: 1 | -1): void {
    this.quarterTurns += quarters;
    this.place(-this.y * quarters, this.x * quarters);
  }

  /** The frame lies in the middle of the canvas; `size` is how long its side is there. */
  draw(canvas: HTMLCanvasElement, size: number): void {
    const context = canvas.getContext('2d')!;
    const ratio = size / this.frame;
    // Safari 16, the last for some iPhones, has no `reset()`.
    context.resetTransform();
    context.clearRect(0, 0, canvas.width, canvas.height);
    context.imageSmoothingQuality = 'high';
    context.translate(canvas.width / 2 + this.x * ratio, canvas.height / 2 + this.y * ratio);
    context.rotate((this.quarterTurns * Math.PI) / 2);
    context.scale(this.scale * ratio, this.scale * ratio);
    context.drawImage(this.photo, -this.photo.width / 2, -this.photo.height / 2);
  }

  private place(x: number, y: number): void {
    const sides = [this.photo.width, this.photo.height];
    if (this.quarterTurns % 2) sides.reverse();
    const [reachX, reachY] = sides.map((side) => (side * this.scale - this.frame) / 2);
    this.x = Math.min(reachX, Math.max(-reachX, x));
    this.y = Math.min(reachY, Math.max(-reachY, y));
  }
}
