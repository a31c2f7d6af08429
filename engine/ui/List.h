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

struct ListRules {
  bool reusesShown = true;  // false: rows that are shown stay as they are, and do not count
  bool keepsOrder = true;   // false: each copy goes right behind the last old row, so that the latest stands first
};

// Makes `content` show this many rows of a class, and hands each to `fill` with its index. The rows below it are used
// in their order, hidden ones too; the first one is copied for those that are missing, behind the last one, and what is
// left over is hidden. Without any row nothing happens, as there is none to copy.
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
