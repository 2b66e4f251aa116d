const videoWithoutAvi = ['mp4', 'x-matroska', 'mkv', 'quicktime', 'mov', 'webm', 'x-ms-wmv', 'wmv'];

/** Accepted file extensions. They are also compared with the subtype of a media type, hence entries such as "quicktime". */
export const FileExtensionLists = {
  audio: ['mp3', 'wav', 'm4a', 'aiff', 'aif', 'flac', 'x-ms-wma', 'wma', 'aac', 'au', 'ogg', 'webm'],
  picture: ['jpeg', 'jpg', 'png', 'gif', 'raw', 'bmp', 'cr2', 'orf', 'jfif', 'webp', 'avif', 'svg', 'svg+xml', 'heic'],
  video: ['mp4', 'x-matroska', 'mkv', 'quicktime', 'mov', 'webm', 'avi', 'x-ms-wmv', 'wmv'],
  videoWithoutAvi,
  presentation: ['pptx', 'ppt', 'pptm'],
  pdf: ['pdf'],
  html: ['html'],
};
