#include "game/net/web/Deployment.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

ENGINE_DESCRIBE(Deployment::Region) {
  is.Field("code", &Region::code);
  is.Field("url", &Region::url);
}
ENGINE_DESCRIBE(Deployment) {
  is.Field("regions", &Deployment::regions);
  is.Field("certificatePublicKey", &Deployment::certificatePublicKey);
  is.Field("storePage", &Deployment::storePage);
}

Deployment& Deployment::Current() {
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
