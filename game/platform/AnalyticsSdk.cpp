/*
 * Writes events as JSON and gives invitation links a default refusal.
 */
#include "game/platform/AnalyticsSdk.h"

#include "engine/json/Json.h"

using namespace engine;

std::string AnalyticEvent::ToString() const {
  Json json = Json::Object();
  json.Set("event", name);
  for (const auto& [key, value] : parameters) {
    // Hands Set the number or string itself, not the variant.
    std::visit([&](const auto& content) { json.Set(key, content); }, value);
  }
  return json.Write();
}

void AttributionSdk::GenerateInviteLink(const Pairs&, Answer<std::string> done) {
  Refuse(done);
}
