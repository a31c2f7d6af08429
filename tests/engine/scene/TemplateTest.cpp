/*
 * Checks how JSON text, files and code definitions become template objects, and how clones are
 * made from them. The component types below name their fields through ENGINE_DESCRIBE, and the
 * reader uses those names to fill in values and references. A template stays inactive, so its
 * components see no OnCreate until a clone of it is made. Errors in values make the whole read
 * fail with a logged reason, while unknown names are logged and skipped.
 */
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Resources.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

struct Label : Component {
  std::string text;
  static void Describe(ClassBuilder<Label>& is);
};

// Describes its fields but is no Component, so it can be a value inside a Screen and yet is
// refused as an entry of "components".
struct Binding {
  Ref<Component> target;
  std::string method;
  static void Describe(ClassBuilder<Binding>& is);
};

struct Screen : Component {
  Ref<Label> title;
  Ref<SceneObject> head;
  std::vector<Binding> bindings;
  int level = 1;
  // Counts OnCreate calls over all screens, which tells reading a template apart from cloning it.
  static inline int created = 0;
  void OnCreate() override { ++created; }
  static void Describe(ClassBuilder<Screen>& is);
};

}  // namespace

ENGINE_DESCRIBE(Label) {
  is.Fields<&Label::text>();
}
ENGINE_DESCRIBE(Binding) {
  is.Fields<&Binding::target, &Binding::method>();
}
// A field can be set from JSON under its C++ name once it is listed here, for example "level" for
// Screen::level.
ENGINE_DESCRIBE(Screen) {
  is.Fields<&Screen::title, &Screen::head, &Screen::bindings, &Screen::level>();
}

TEST(Templates, AFileSaysWhatAnObjectHolds) {
  // "title" and "head" point to children that appear later in the text, so references cannot be
  // resolved until the whole tree is there. ".:Screen" means the Screen component on the object
  // itself. The comma after the last component is accepted.
  SceneObject* const source = Templates::Read(R"({
    "name": "Lobby", "tag": "Window", "layer": 5, "position": [0, 1, 0], "rotation": [0, 90, 0],
    "components": [
      { "class": "Label" },
      { "class": "Screen", "level": 3, "title": "Head/Title", "head": "Head",
        "bindings": [{ "target": ".:Screen", "method": "OnBattleBtnClicked" }] },
    ],
    "children": [{
      "name": "Head",
      "children": [{ "name": "Title", "active": false,
                     "components": [{ "class": "Label", "text": "Бой", "enabled": false }] }]
    }]
  })",
                                              "Lobby");
  ASSERT_NE(source, nullptr);
  EXPECT_FALSE(source->IsActive());
  // Still zero: the template is inactive, so its Screen has not been created in the sense of
  // OnCreate.
  EXPECT_EQ(Screen::created, 0);

  // Cloning a component copies its whole object with all children and returns the matching
  // component of the copy.
  Screen& screen = SceneObject::Clone(*source->GetComponent<Screen>());
  SceneObject& object = screen.Owner();
  EXPECT_EQ(Screen::created, 1);
  EXPECT_EQ(object.Name(), "Lobby(Clone)");
  EXPECT_EQ(object.Tag(), "Window");
  EXPECT_EQ(object.Layer(), 5);
  EXPECT_EQ(object.LocalPosition(), (Vec3{0, 1, 0}));
  EXPECT_NEAR(object.LocalEulerAngles().y, 90, 1e-3f);
  EXPECT_EQ(screen.level, 3);
  // References inside the template now point into the copy, not back at the template. The same
  // holds for the binding's target, which is the cloned screen.
  EXPECT_EQ(screen.head.Get(), object.Find("Head"));
  EXPECT_EQ(screen.title.Get(), object.Find("Head/Title")->GetComponent<Label>());
  EXPECT_EQ(screen.title->text, "Бой");
  EXPECT_FALSE(screen.title->IsEnabled());
  EXPECT_FALSE(screen.title->Owner().IsActiveSelf());
  EXPECT_EQ(screen.bindings.at(0).target.Get(), &screen);
}

TEST(Templates, WhatCannotBeReadIsRefusedWithAReason) {
  // Each reason is the end of the expected log line. The faulty level belongs to the child, so the
  // message names "B" and not "A". For the title "." the object does exist, but it carries no
  // Label.
  const struct {
    std::string json, reason;
  } cases[] = {
      {R"({ "name": )", "line 1: incomplete JSON"},
      {"null", "null where an object belongs"},
      {R"({ "layer": 32 })", "layers go from 0 to 31"},
      {R"({ "children": [{ "template": "Gui/Lable" }] })", R"(there is no template "Gui/Lable")"},
      {R"({ "name": "A", "children": [{ "name": "B", "components": [{ "class": "Screen", "level": "x" }] }] })",
       R"("B": Screen: level: "x" is not a whole number)"},
      {R"({ "components": [{ "class": "Screen", "title": "Head" }] })", R"(there is no Label at "Head")"},
      {R"({ "components": [{ "class": "Screen", "title": "." }] })", R"(there is no Label at ".")"},
  };
  std::string logged;
  const Object listener;
  Log::OnLine.Add(&listener, [&](const LogLine& line) { logged = line.text; });
  for (const auto& c : cases) {
    EXPECT_EQ(Templates::Read(c.json, "Lobby"), nullptr) << c.json;
    // Compares only the start and the end, so the text between them, such as the path to a nested
    // object, may vary.
    EXPECT_TRUE(logged.starts_with("[Templates] Lobby cannot be read: ") && logged.ends_with(c.reason)) << logged;
  }
}

TEST(Templates, MembersAndClassesThatThisVersionDoesNotKnowAreLoggedAndIgnored) {
  std::vector<std::string> logged;
  const Object listener;
  Log::OnLine.Add(&listener, [&](const LogLine& line) { logged.push_back(line.text); });
  const SceneObject* const object = Templates::Read(
      R"({ "nmae": "A", "components": [{ "class": "Lable" }, { "class": "Binding" }, { "class": "Label", "txt": "", "text": "Battle" }] })",
      "Lobby");
  ASSERT_NE(object, nullptr);
  EXPECT_EQ(object->GetComponent<Label>()->text, "Battle");
  // One line per unknown name, in this order. The object is still made and its known member "text"
  // is set. Because "nmae" was ignored, the object goes by the name given to Read, "Lobby".
  EXPECT_EQ(logged, (std::vector<std::string>{R"([Templates] "Lobby": an object has no member "nmae")",
                                              R"([Templates] "Lobby": there is no component class "Lable")",
                                              R"([Templates] "Lobby": there is no component class "Binding")",
                                              R"([Templates] "Lobby": Label has no member "txt")"}));
}

TEST(Templates, WithoutAFileADefinitionOrTheClassAloneServes) {
  EXPECT_EQ(Templates::Instantiate("Gui/Nothing"), nullptr);
  // With neither a file nor a definition, the last part of the path is taken as a component class.
  // "Nothing" is no such class, hence the null above.
  EXPECT_NE(Templates::Instantiate("Gui/Screen")->GetComponent<Screen>(), nullptr);
  // Replaces the way an object is built from its class alone. The builder must add the component
  // itself, and the extra child makes its work visible in ChildCount.
  Templates::SetBuilder([](SceneObject& object, const ClassInfo& component) {
    object.AddComponent(component);
    SceneObject::Create("Title", &object);
  });
  Templates::Define("Gui/Popup", [](SceneObject& object) { object.AddComponent<Screen>().level = 5; });
  // A path not used before, so the object comes from the new builder.
  EXPECT_EQ(Templates::Instantiate("Other/Screen")->ChildCount(), 1);
  SceneObject* const popup = Templates::Instantiate("Gui/Popup");
  EXPECT_EQ(popup->Name(), "Popup(Clone)");
  EXPECT_EQ(popup->GetComponent<Screen>()->level, 5);
  // The same path gives the same template object each time, unlike Instantiate, which makes a
  // copy.
  EXPECT_EQ(Templates::Load("Gui/Popup"), Templates::Load("Gui/Popup"));
  // An absurdly long path without any name in it must end in null, not in a crash.
  EXPECT_EQ(Templates::Load(std::string(100'000, '/')), nullptr);
}

TEST(Templates, FilesReferToEachOtherAndScenesToTheirObjects) {
  const TestFolder root;
  root.Write("templates/Gui/Row.json", R"({ "components": [{ "class": "Label", "text": "a row" }] })");
  root.Write("templates/Gui/Lobby.json", R"({ "components": [{ "class": "Screen", "title": "Gui/Row" }] })");
  // Refers to itself while it is still being read. This must be refused, not followed without end.
  root.Write("templates/Gui/Snake.json", R"({ "components": [{ "class": "Screen", "head": "Gui/Snake" }] })");
  // A scene file is a list of root objects. Lobby has no child called Head, so its "Head/Title" is
  // found from the scene's roots, although Head comes after it in the file.
  root.Write("scenes/Menu.json", R"([
    { "name": "Lobby", "components": [{ "class": "Screen", "title": "Head/Title", "head": "Head" }] },
    { "name": "Head", "children": [{ "name": "Title", "components": [{ "class": "Label" }] }] }
  ])");
  Resources::SetRoot(root.path);

  const Screen* const screen = Templates::Instantiate("Gui/Lobby")->GetComponent<Screen>();
  EXPECT_EQ(screen->title->text, "a row");
  // A reference to another file points at that file's template itself, not at a copy made for this
  // screen.
  EXPECT_EQ(&screen->title->Owner(), Templates::Load("Gui/Row"));
  EXPECT_EQ(Templates::Load("Gui/Snake"), nullptr);

  Scenes::Load("Menu");
  ASSERT_EQ(Scenes::Active().RootObjects().size(), 2u);
  EXPECT_EQ(Scenes::FindComponent<Screen>()->title->Owner().Name(), "Title");
}

// A label with an additional field.
class BigLabel : public Label {
 public:
  int size = 0;
  static void Describe(ClassBuilder<BigLabel>& is);
};
ENGINE_DESCRIBE(BigLabel) {
  // Takes over the fields described for Label, so "text" also belongs to a BigLabel.
  is.Base<Label>();
  is.Fields<&BigLabel::size>();
}

TEST(Templates, AComponentGivesWayToOneOfAClassThatDerivesFromIts) {
  Templates::Define("Plain", [](SceneObject& plain) { plain.AddComponent<Label>().text = "kept"; });
  // The component is written here as a member named after its class. The Label that came with
  // "Plain" is replaced by a BigLabel instead of getting a second label beside it, and its text
  // moves over.
  SceneObject* const big = Templates::Read(R"({ "template": "Plain", "BigLabel": { "size": 3 } })", "Big");
  ASSERT_NE(big, nullptr);
  ASSERT_EQ(big->GetComponents<Label>().size(), 1u);
  EXPECT_EQ(big->GetComponent<BigLabel>()->text, "kept");
  EXPECT_EQ(big->GetComponent<BigLabel>()->size, 3);
}

TEST(Templates, AnObjectMayBeginAsACopyOfAnother) {
  Templates::Define("Parts", [](SceneObject& parts) {
    SceneObject& row = SceneObject::Create("Row", &parts);
    row.SetLocalPosition({1, 2, 3});
    row.AddComponent<Label>().text = "old";
    row.AddComponent<Screen>().level = 7;
    SceneObject::Create("Title", &SceneObject::Create("Head", &row)).AddComponent<Label>().text = "title";
  });
  // "Parts/Row" names a child inside a template. In "Mine" the first Label entry changes the
  // copied label and the second adds another. "Head/Title" reaches an existing grandchild, while
  // "Foot" matches nothing and becomes a new child.
  SceneObject* const lobby = Templates::Read(R"({ "children": [
    { "template": "Parts/Row" },
    { "template": "Parts/Row", "name": "Mine", "tag": "Row",
      "components": [{ "class": "Label", "text": "new" }, { "class": "Label", "text": "more" }],
      "children": [{ "name": "Head/Title", "components": [{ "class": "Label", "enabled": false }] },
                   { "name": "Foot" }] }
  ] })",
                                             "Lobby");
  ASSERT_NE(lobby, nullptr);
  // The first copy keeps "old", so the changes to "Mine" reach neither the template nor its other
  // copies.
  EXPECT_EQ(lobby->Find("Row")->GetComponent<Label>()->text, "old");
  const SceneObject& mine = *lobby->Find("Mine");
  EXPECT_EQ(mine.Tag(), "Row");
  EXPECT_EQ(mine.LocalPosition(), (Vec3{1, 2, 3}));
  ASSERT_EQ(mine.GetComponents<Label>().size(), 2u);
  EXPECT_EQ(mine.GetComponents<Label>()[0]->text, "new");
  EXPECT_EQ(mine.GetComponent<Screen>()->level, 7);
  // The copied Head and the new Foot. Title lies below Head and does not count.
  EXPECT_EQ(mine.ChildCount(), 2);
  const Label& title = *mine.Find("Head/Title")->GetComponent<Label>();
  EXPECT_EQ(title.text, "title");
  EXPECT_FALSE(title.IsEnabled());
}
