export class ObjectDetect {}
