/*
 * Checks the run-time descriptions of classes: members found by name, values filled through
 * untyped pointers, and callbacks detected from overrides. A class lists its members in Describe,
 * and ClassOf gives the resulting ClassInfo. Instance then turns an Object into the pointer that a
 * field's In and a method's Call work on.
 */
#include "engine/describe/ClassInfo.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

using namespace engine;

namespace {

struct Base : Object {
  int level = 3;
  int calls = 0;
  void Rise() { ++calls; }
  static void Describe(ClassBuilder<Base>& is);
};

// Comes before Base in Derived, so the Base part does not lie at the start of the object and
// inherited members need an adjusted pointer.
struct Other {
  virtual ~Other() = default;
  int padding = 0;
};

struct Derived : Other, Base {
  std::vector<Vec3> way;
  std::map<std::string, int> counts;
  std::optional<std::string> title;
  Ref<Base> friendOfMine;
  void Hit(float damage) { level -= static_cast<int>(damage); }
  static void Describe(ClassBuilder<Derived>& is);
};

struct Quiet : Component {};
struct Busy : Component {
 private:
  // An override must be detected even when it is private.
  void OnFrame() override {}
};

}  // namespace

ENGINE_DESCRIBE(Base) {
  is.Fields<&Base::level>();
  is.Methods<&Base::Rise>();
}
ENGINE_DESCRIBE(Derived) {
  is.Base<Base>();
  is.Fields<&Derived::way, &Derived::counts, &Derived::title, &Derived::friendOfMine>();
  is.Methods<&Derived::Hit>();
}

TEST(ClassInfo, ReachesFieldsAndMethodsOfEveryBase) {
  const ClassInfo& info = *ClassInfo::Find("Derived");
  EXPECT_TRUE(info.IsA(ClassOf<Base>()));
  Derived object;
  EXPECT_EQ(&ClassInfo::Of(static_cast<Base&>(object)), &info);
  // This points to the whole Derived, as In and Call expect even for members inherited from Base.
  void* instance = info.Instance(object);
  EXPECT_EQ(info.FindField("level")->In(instance), &object.level);
  info.FindMethod("Rise")->Call(instance);
  const float damage = 2;
  info.FindMethod("Hit")->Call(instance, &damage);
  EXPECT_EQ(object.calls, 1);
  EXPECT_EQ(object.level, 1);
  EXPECT_EQ(info.FindMethod("Fall"), nullptr);
}

TEST(ClassInfo, FillsContainersItDoesNotKnow) {
  const ClassInfo& info = ClassOf<Derived>();
  Derived object;
  void* instance = info.Instance(object);
  const FieldInfo& way = *info.FindField("way");
  // append creates the element and returns its address, which fromText then fills. Commas and
  // blanks both separate numbers, but a Vec3 needs all three of them.
  EXPECT_TRUE(way.type->element().fromText(way.type->append(way.In(instance), 0), "1, 2 3.5"));
  EXPECT_EQ(object.way.at(0), (Vec3{1, 2, 3.5f}));
  EXPECT_FALSE(way.type->element().fromText(&object.way[0], "1, 2"));
  // insert takes the address of the key and returns that of the value. Both are untyped, so the
  // cast must name the exact value type.
  const std::string key = "kills";
  const FieldInfo& counts = *info.FindField("counts");
  *static_cast<int*>(counts.type->insert(counts.In(instance), &key)) = 4;
  EXPECT_EQ(object.counts["kills"], 4);
  const FieldInfo& title = *info.FindField("title");
  *static_cast<std::string*>(title.type->append(title.In(instance), 0)) = "Hi";
  EXPECT_EQ(object.title, "Hi");
  const FieldInfo& ref = *info.FindField("friendOfMine");
  struct Stranger : Object {
  } stranger;
  // The reference checks the class at run time, since the untyped pointer no longer tells that a
  // Stranger is no Base.
  EXPECT_FALSE(ref.type->setObject(ref.In(instance), &stranger));
  EXPECT_TRUE(ref.type->setObject(ref.In(instance), &object));
  EXPECT_EQ(object.friendOfMine.Get(), &object);
}

TEST(ClassInfo, KnowsWhichCallbacksAComponentHas) {
  EXPECT_EQ(ClassOf<Quiet>().Callbacks(), 0u);
  EXPECT_EQ(ClassOf<Busy>().Callbacks(), kFrame);
}

namespace {

template <class A, class B>
class Pair : public Object {
 public:
  static void Describe(ClassBuilder<Pair>& is) {
    is.template Fields<&Pair::_first, &Pair::second_2>();
    is.template Methods<&Pair::OnSwap, &Pair::OnSet>();
    is.template OptionalKey<&Pair::_keyed>(7);
  }

 private:
  virtual void OnSwap() {}
  void OnSet(const std::string&) {}
  A _first;
  B second_2;
  int _keyed = 0;
};

}  // namespace

TEST(ClassInfo, TakesItsNamesFromTheMembers) {
  // The second type argument has a comma and brackets of its own, which must not disturb the names
  // taken from the members. A leading underscore is dropped, while one inside a name stays.
  const ClassInfo& type = ClassOf<Pair<int, std::map<int, float>>>();
  std::string names;
  for (const FieldInfo& field : type.Fields()) names += field.name + " ";
  for (const MethodInfo& method : type.Methods()) names += method.Name() + " ";
  EXPECT_EQ(names, "first second_2 keyed OnSwap OnSet ");
}

TEST(ClassInfo, TwoThreadsMayDescribeAtOnce) {
  struct Slow {
    static void Describe(ClassBuilder<Slow>&) {
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      // Describing one class may ask for another, so a lock held meanwhile must let the same
      // thread in again.
      ClassOf<Base>();
    }
  };
  std::thread other([] { ClassOf<Slow>(); });
  // Slow takes 100 ms to describe, so after 30 ms this thread asks for Base in the middle of it.
  // One field means that Base was neither seen half described nor described twice.
  std::this_thread::sleep_for(std::chrono::milliseconds(30));
  EXPECT_EQ(ClassOf<Base>().Fields().size(), 1u);
  other.join();
}

TEST(ClassInfo, TwoClassesOfOneNameEndTheStart) {
  // ENGINE_DESCRIBE has already registered a Base, so this second one ends the process. The death
  // test runs it in a child process.
  EXPECT_DEATH(ClassRegistration(typeid(Base), true, nullptr), "Two described classes are named Base");
}
