/** The test environment's blobs can't be read, browsers' can. Import this file where that is needed. */
function reading<T>(start: (reader: FileReader, blob: Blob) => void) {
  return function (this: Blob): Promise<T> {
    return new Promise((resolve) => {
      const reader = new FileReader();
      reader.addEventListener('load', () => resolve(reader.result as T));
      start(reader, this);
    });
  };
}

Blob.prototype.text = reading<string>((reader, blob) => reader.readAsText(blob));
Blob.prototype.arrayBuffer = reading<ArrayBuffer>((reader, blob) => reader.readAsArrayBuffer(blob));
