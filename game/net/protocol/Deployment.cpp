/*
 * Reads the deployment settings from the bundled JSON file once and gives all callers the same
 * object.
 */
#include "game/net/protocol/Deployment.h"

#include "engine/base/Format.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

ENGINE_DESCRIBE(Deployment::Region) {
  is.Fields<&Region::code, &Region::url>();
}
ENGINE_DESCRIBE(Deployment) {
  is.Fields<&Deployment::regions, &Deployment::certificatePublicKey, &Deployment::pingAddresses, &Deployment::storePage,
            &Deployment::subscriptionsPage, &Deployment::attributionKey, &Deployment::inviteTemplate,
            &Deployment::advertsKey>();
}

Deployment& Deployment::Current() {
  // If the lambda throws, the static stays uninitialized, so the next call tries the file again.
  static Deployment current = [] {
    try {
      std::string text;
      if (!engine::Resources::ReadText("Config/Deployment", text)) throw std::runtime_error("it is missing");
      const auto deployment = engine::FromJson<Deployment>(text);
      // The first region serves as the default, so a file without regions is refused here.
      if (deployment.regions.empty()) throw std::runtime_error("it names no region");
      return deployment;
    } catch (const std::exception& error) {
      throw std::runtime_error(engine::Format("assets/Config/Deployment.json: {0}", error.what()));
    }
  }();
  return current;
}
