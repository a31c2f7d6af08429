// SquadController: the start of a battle.

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"

using namespace engine;

namespace {

// Returns the ids, separated by commas: "5,7,12".
std::string CommaSeparated(const std::vector<int>& users) {
  std::string list;
  for (const int user : users) list += Format(list.empty() ? "{0}" : ",{0}", user);
  return list;
}

std::string SignatureUrlOf(const Squad& squad) {
  const bool isPrivate = squad.Type == Squad::LobbyType::Private;
  const bool hasTeams = isPrivate && !GameModeTypeUtils::IsAllAgainstAllMode(squad.MyRoomSettings.GameMode());
  std::vector<int> teams[2], undecided;
  for (const auto& member : squad.Members()) {
    const int team = hasTeams ? member->Team() : 1;
    (team == 1 || team == 2 ? teams[team - 1] : undecided).push_back(member->UserID);
  }
  for (const int user : undecided) teams[teams[1].size() < teams[0].size() ? 1 : 0].push_back(user);
  if (!isPrivate)
    return WebUrls::GetUrl(UrlType::MAKE_SQUAD_URL, "&sid={0}&ids={1}", squad.ID, CommaSeparated(teams[0]));
  return WebUrls::GetUrl(UrlType::MAKE_CUSTOM_BATTLE_SQUAD_URL, "&sid={0}&t1={1}&t2={2}", squad.ID,
                         CommaSeparated(teams[0]), CommaSeparated(teams[1]));
}

std::optional<std::string> SignatureIn(const std::string& reply) {
  std::optional<std::string> signature;
  Log::Guard("SquadController", [&] {
    const Json json = Json::Parse(reply);
    signature = json["result"].Bool() ? json["req"].Text() : "";
  });
  if (signature) Log::MaskSecret(*signature);
  return signature;
}

}  // namespace

void SquadController::SendMakeBattleSquadOnAjax(Callback<const std::optional<std::string>&> onSignature) {
  if (!IsOwnerOfSquad("SendMakeBattleSquadOnAjax")) return onSignature("");
  const auto request = Ajax::GetRequest(SignatureUrlOf(*_currentSquad));
  request->OnComplete.Add(this, [=](const std::string& reply, AjaxRequest&) { onSignature(SignatureIn(reply)); });
  request->OnFail.Add(this, [=](const std::string&, AjaxRequest&) { onSignature(std::nullopt); });
  if (!Ajax::Request(request)) onSignature(std::nullopt);
}

bool SquadController::SendSquadReady(const std::string& battleServerInfoJson, int battleSquadID,
                                     const Dictionary& data) {
  return IsOwnerOfSquad("SendSquadReady") &&
         SocialNetworkManager::Instance().SendOpSquadReady(battleServerInfoJson, battleSquadID, data);
}

void SquadController::OnBattleSquadReady(const social::BattleSquadReadyEvent& data) {
  if (_currentSquad->OwnerID == LocalUser::UserID()) return;
  // Security: the session key is sent to this server, so accept only servers that the login has listed.
  const std::optional<JSON_SrvItem> named = ServerConfig::TryParseServerInfo(data.BattleServerInfoJson);
  const ServerConfigPtr server =
      named ? ServerConfigManager::Instance().FindServer(ServerNetworkType::Battle, named->i) : nullptr;
  if (!server) {
    return Log::Error("[SquadController.Ev_OnBattleSquadReadyEvent] Unknown battle server: {0}",
                      data.BattleServerInfoJson);
  }
  OnSquadRoomReady(server, data.BattleSquadId);
}
