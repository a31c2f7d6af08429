#include "engine/ui/List.h"

#include "tests/engine/ui/UiTest.h"

using namespace engine;

namespace {

struct Row : Component {
  int number = -1;
};

}  // namespace

TEST_F(UiTest, AListUsesItsRowsAndCopiesTheFirst) {
  SceneObject& content = SceneObject::Create("Content", &root);
  std::vector<int> calls;
  const auto fill = [&](int count) {
    calls.clear();
    FillList<Row>(content, count, [&](int index, Row& row) {
      calls.push_back(index);
      row.number = index;
    });
    std::vector<int> shown;
    for (Row* row : content.GetComponentsInChildren<Row>()) shown.push_back(row->number);
    return shown;
  };
  EXPECT_EQ(fill(3), (std::vector<int>{}));  // there is no row to copy
  EXPECT_TRUE(calls.empty());

  SceneObject::Create("Head", &content);
  SceneObject::Create("Row", &content).AddComponent<Row>();
  SceneObject::Create("Row", &content).AddComponent<Row>();
  content.Child(1).SetActive(false);
  SceneObject::Create("Foot", &content);
  EXPECT_EQ(fill(4), (std::vector<int>{0, 1, 2, 3}));
  EXPECT_EQ(calls, (std::vector<int>{0, 1, 2, 3}));
  EXPECT_EQ(content.Child(content.ChildCount() - 1).Name(), "Foot");
  EXPECT_EQ(fill(1), (std::vector<int>{0}));
  EXPECT_EQ(content.ChildCount(), 6);  // surplus rows are hidden, not destroyed
  EXPECT_EQ(fill(0), (std::vector<int>{}));
}
