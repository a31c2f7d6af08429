// Reads random texts as template files. Each must be refused without leaving objects, or make an object that can be
// cloned.
#include "engine/scene/Template.h"

#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneInternals.h"

using namespace engine;

namespace {

class Part : public Component {
 public:
  static void Describe(ClassBuilder<Part>& is);

 private:
  Ref<Part> _other;
  Ref<SceneObject> _object;
  std::vector<Ref<Part>> _others;
  std::vector<Vec3> _way;
  std::map<std::string, int> _counts;
  std::string _text;
};

}  // namespace

ENGINE_DESCRIBE(Part) {
  is.Fields<&Part::_other, &Part::_object, &Part::_others, &Part::_way, &Part::_counts, &Part::_text>();
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  Log::SetEnabled(false);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  SceneObject* const object = Templates::Read({data, size}, "fuzz");
  if (object) {
    SceneObject::DestroyNow(&SceneObject::Clone(*object));
    SceneObject::DestroyNow(object);
  }
  // Removes the templates that were generated from component classes, because they would stay loaded.
  while (SceneObject* const made = SceneInternals::Get().Templates().Find("Part")) SceneObject::DestroyNow(made);
  SceneInternals::Get().FreeRemoved();
  if (SceneInternals::Get().Templates().ChildCount() > 0 || SceneInternals::Get().Scene().ChildCount() > 0)
    std::abort();
  return 0;
}
