/** For a `DndContext` whose items also move by buttons or keys: screen readers use those, and hear nothing of the drag. */
export const SILENT_DRAG = {
  screenReaderInstructions: { draggable: '' },
  announcements: {
    onDragStart: () => undefined,
    onDragOver: () => undefined,
    onDragEnd: () => undefined,
    onDragCancel: () => undefined,
  },
}
