#pragma once

#include <functional>
#include <vector>

#include "engine/ui/UiRect.h"

namespace engine {

// The object that a screen shows a list in, with the class of its rows. A screen that is built from its class gets a
// layout here, and one hidden row of that class to copy.
//
//   ListOf<RoomRow> _rooms;
//   FillList(_rooms, rooms.size(), [&](int index, RoomRow& row) { row.Fill(rooms[index]); });
template <class Row>
class ListOf : public Ref<UiRect> {
 public:
  using Ref<UiRect>::Ref;
  ListOf(Ref<UiRect> content) : Ref<UiRect>(std::move(content)) {}
};

template <class Row>
struct TypeTraits<ListOf<Row>> {
  static constexpr TypeInfo Make() {
    TypeInfo info = TypeTraits<Ref<UiRect>>::Make();
    info.element = &TypeOf<Ref<Row>>;
    return info;
  }
};

// Makes `content` show this many rows of a class, and hands each to `fill` with its index. The rows below it are used
// in their order, hidden ones too; the first one is copied for those that are missing, right behind the last one, and
// what is left over is hidden. Without any row nothing happens, as there is none to copy.
template <class Row>
void FillList(SceneObject& content, int count, const std::function<void(int index, Row& row)>& fill) {
  const std::vector<Row*> rows = content.GetComponentsInChildren<Row>(true);
  for (size_t i = 0; i < rows.size(); ++i) {
    const bool isShown = static_cast<int>(i) < count;
    rows[i]->Owner().SetActive(isShown);
    if (isShown) fill(static_cast<int>(i), *rows[i]);
  }
  if (rows.empty()) return;
  SceneObject& original = rows.front()->Owner();
  int place = rows.back()->Owner().SiblingIndex();
  for (int i = static_cast<int>(rows.size()); i < count; ++i) {
    SceneObject& copy = SceneObject::Clone(original, &content);
    copy.SetActive(true);
    copy.SetSiblingIndex(++place);
    if (Row* row = copy.GetComponent<Row>()) fill(i, *row);
  }
}
template <class Row, class Fill>
void FillList(const ListOf<Row>& list, int count, const Fill& fill) {
  if (list) FillList<Row>(list->Owner(), count, fill);
}

}  // namespace engine
