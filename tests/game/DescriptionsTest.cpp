// Tests of the class descriptions (`Describe` and ENGINE_DESCRIBE) in the engine and the game.

#include <cxxabi.h>
#include <gtest/gtest.h>

#include "engine/scene/Template.h"

using namespace engine;

namespace {

void AddBases(const std::type_info& type, std::vector<std::type_index>& bases) {
  const auto add = [&](const std::type_info& base) {
    bases.push_back(base);
    AddBases(base, bases);
  };
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) add(*single->__base_type);
  if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    for (const auto& base : std::span(several->__base_info, several->__base_count)) add(*base.__base_type);
  }
}

}  // namespace

// A description must name the base class with `is.Base<...>()`. Otherwise the class lacks the fields and methods that
// are described there.
TEST(Descriptions, NameTheirBaseClass) {
  const std::vector<const ClassInfo*> all = ClassInfo::All();
  for (const ClassInfo* type : all) {
    const std::unique_ptr<Object> object = type->NewObject();
    if (!object) continue;
    std::vector<std::type_index> bases;
    const Object& made = *object;
    AddBases(typeid(made), bases);
    for (const ClassInfo* base : all) {
      if (std::ranges::find(bases, base->Type()) != bases.end()) {
        EXPECT_TRUE(type->IsA(*base)) << type->Name() << " does not say is.Base<" << base->Name() << ">()";
      }
    }
  }
}

TEST(Descriptions, SufficeForAScreen) {
  for (const ClassInfo* type : ClassInfo::All()) {
    if (!type->IsComponent()) continue;
    EXPECT_TRUE(Templates::Load("Alone/" + type->Name())) << type->Name();
  }
}
