/** 440 pixels high, unless the place around it has less. */
export const VOLUME_PICTURE_CLASS = 'h-[min(440px,var(--picture-height,440px))] w-full'
