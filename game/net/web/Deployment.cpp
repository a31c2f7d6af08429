/*
 * Reads the deployment settings from a JSON resource on first use and shares them as one object
 * for the rest of the run.
 */
#include "game/net/web/Deployment.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

ENGINE_DESCRIBE(Deployment::Region) {
  is.Fields<&Region::code, &Region::url>();
}
ENGINE_DESCRIBE(Deployment) {
  is.Fields<&Deployment::regions, &Deployment::certificatePublicKey, &Deployment::storePage>();
}

Deployment& Deployment::Current() {
  // The initializer of a static local runs once, so a missing file is logged once and leaves a
  // default Deployment in place.
  static Deployment current = [] {
    std::string text;
    if (!engine::Resources::ReadText("Config/Deployment", text)) {
      engine::Log::Error("[Deployment] Config/Deployment.json is missing");
      return Deployment();
    }
    return engine::FromJson<Deployment>(text);
  }();
  return current;
}
