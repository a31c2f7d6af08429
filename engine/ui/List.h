#pragma once

#include <functional>
#include <vector>

#include "engine/ui/UiRect.h"

namespace engine {

// A reference to the object that contains a list, together with the class of its rows. When a screen is generated from
// its class, this object gets a layout and one hidden row to copy.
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

struct ListRules {
  bool reusesShown = true;  // false: visible rows stay as they are, and `count` rows are added to them
  bool keepsOrder = true;   // false: each new row is inserted before the previous new one
};

// Shows `count` rows of class `Row` below `content`, and calls `fill` for each with its index. Existing rows are reused
// in order, hidden ones included. Missing rows are copies of the first one, and surplus rows are hidden. Does nothing
// if there is no row to copy.
template <class Row>
void FillList(SceneObject& content, int count, const std::function<void(int index, Row& row)>& fill,
              ListRules rules = {}) {
  std::vector<Row*> rows = content.GetComponentsInChildren<Row>(true);
  if (rows.empty()) return;
  const SceneObject& original = rows.front()->Owner();
  int place = rows.back()->Owner().SiblingIndex() + 1;
  if (!rules.reusesShown && count > 0) std::erase_if(rows, [](const Row* row) { return row->Owner().IsActiveSelf(); });
  int index = 0;
  for (Row* row : rows) {
    row->Owner().SetActive(index < count);
    if (index < count) fill(index++, *row);
  }
  for (; index < count; ++index) {
    SceneObject& copy = SceneObject::Clone(original, &content);
    copy.SetActive(true);
    copy.SetSiblingIndex(rules.keepsOrder ? place++ : place);
    fill(index, *copy.GetComponent<Row>());
  }
}
template <class Row, class Fill>
void FillList(const ListOf<Row>& list, int count, const Fill& fill) {
  if (list) FillList<Row>(list->Owner(), count, fill);
}

}  // namespace engine
