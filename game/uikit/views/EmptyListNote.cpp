/*
 * Looks for an active row in each late frame and shows or hides the note accordingly.
 */
#include "game/uikit/views/EmptyListNote.h"

ENGINE_DESCRIBE(EmptyListNote) {
  is.Fields<&EmptyListNote::_rows, &EmptyListNote::_note, &EmptyListNote::_loading>();
}

void EmptyListNote::OnLateFrame() {
  int row = 0;
  while (row < _rows->ChildCount() && !_rows->Child(row).IsActiveSelf()) ++row;
  // The search reaches the end if no row is active, or if there are none.
  _note->SetActive(row == _rows->ChildCount() && !_loading->IsActiveSelf());
}
