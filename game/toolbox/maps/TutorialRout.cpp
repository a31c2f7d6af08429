/*
 * Converts scene objects into a list of named poses, and loads such a list from a JSON resource as
 * a shared route.
 */
#include "game/toolbox/maps/TutorialRout.h"

#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

ENGINE_DESCRIBE(AdditionalOrientationData) {
  is.Base<OrientationData>();
  is.Fields<&AdditionalOrientationData::sclX, &AdditionalOrientationData::sclY, &AdditionalOrientationData::sclZ>();
}
ENGINE_DESCRIBE(RoutConfigData) {
  is.Fields<&RoutConfigData::data>();
}

RoutConfigData::RoutConfigData(std::span<SceneObject* const> transforms) {
  for (const SceneObject* transform : transforms) {
    data.emplace_back(std::in_place, transform->Name(), transform->Position(), transform->Rotation(),
                      transform->LocalScale());
  }
}

const TutorialRout& TutorialRout::Instance() {
  // The initializer runs once, at the first call, and later calls return the same route without
  // reading the resource again.
  static const TutorialRout rout = [] {
    std::string text;
    // If the text can't be read, the route is empty.
    return TutorialRout(Resources::ReadText(PATH, text) ? FromJson<RoutConfigData>(text) : RoutConfigData{});
  }();
  return rout;
}
