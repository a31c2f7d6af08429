// Who may enter a battle.

#include "backend/Backend.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"

using namespace engine;

namespace backend::web {

namespace {

std::string AdmitToBattle(const Request& request) {
  // Developers may ask for rooms of their own, players may not.
  if (!request["t"].empty()) return Json::Object({{"r", 0}}).Write();
  constexpr int kValidity = 300;  // seconds
  const int until = static_cast<int>(Time::UtcMilliseconds() / 1000) + kValidity;
  const std::string signedText =
      Battles::Admit(request.backend.accounts, request.Player(), static_cast<GameModeType>(request.Number("m")),
                     request.Number("mi"), until);
  return Json::Object({{"r", 1}, {"s", signedText}, {"t", until}}).Write();
}

const Endpoints kEndpoints{{UrlType::MATCH_MAKER_BATTLE, &AdmitToBattle}};

}  // namespace

}  // namespace backend::web
