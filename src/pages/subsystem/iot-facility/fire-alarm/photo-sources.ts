/** Where the photos that prove a run come from. */
export const photoSources = [{ type: '1', text: '拍照反馈' }, { type: '2', text: '照片选取' }]
