/*
 * Sends simulated players into the battles that real players search for. A search notice calls
 * Follow, which adjusts the crowd to `size` and lets its free members search too. RemoveUnneeded
 * runs from the frame loop and takes members out of battles without real players. Both rely on
 * IsWithRealPlayer and on each member's lastNeeded.
 */
#include "backend/simulation/SimulatedCrowd.h"

#include "backend/Backend.h"
#include "backend/battle/AccountService.h"
#include "backend/battle/kits/Tuning.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace backend {

using State = SimulatedPlayer::State;

SimulatedCrowd::SimulatedCrowd(Backend& backend, std::string webServer, int players)
    : size("BackendPlayers", players), _backend(backend), _webServer(std::move(webServer)) {
  backend.BattleAccountService().OnSearch.Add(this, &SimulatedCrowd::Follow);
  FrameLoop::OnInput.Add(this, &SimulatedCrowd::RemoveUnneeded);
}

// Defined here because deleting the members needs the complete SimulatedPlayer, which the header
// only declares.
SimulatedCrowd::~SimulatedCrowd() = default;

void SimulatedCrowd::Follow(const SearchNotice& search) {
  // Ignores the members' own searches, which would otherwise send the whole crowd searching again.
  if (IsSimulated(search.user)) return;
  for (; std::ssize(_members) > std::max(size.Get(), 0); _members.pop_back()) _members.back().player->Leave();
  while (std::ssize(_members) < size.Get()) {
    // The name depends only on the position, so a crowd that shrinks and grows again finds its
    // earlier accounts.
    const std::string device = Format("simulated {0}", _members.size());
    const std::vector<std::string>& names = Tuning::Get().bots.names;
    if (!_backend.accounts.FindByDevice(device))
      _backend.accounts.CreateForDevice(device, names[_members.size() % names.size()], Account::kTrained);
    _members.push_back({std::make_unique<SimulatedPlayer>(_webServer, device)});
  }
  // Search expects a position among the battle servers only. If these have the numbers 2, 4 and 7,
  // a search on 4 gives position 1. This needs a server list in ascending order of `i`.
  const int server = static_cast<int>(std::ranges::count_if(_backend.web.servers, [&](const JSON_SrvItem& item) {
    return ServerNetworkType{item.t} == ServerNetworkType::Battle && item.i < search.server;
  }));
  for (CrowdMember& member : _members) {
    if (IsWithRealPlayer(*member.player, search.user)) continue;
    member.player->Leave();
    member.player->Search(search.mode, server);
    // Starts the timeout afresh, so that a member is not removed because of its previous battle.
    member.lastNeeded = Time::RealSinceStart();
  }
}

void SimulatedCrowd::RemoveUnneeded() {
  // Must be longer than a real player needs to load the map, because he is not in the list of fighters before that.
  constexpr double kTimeoutSeconds = 30;
  const double now = Time::RealSinceStart();
  for (CrowdMember& member : _members) {
    if (IsWithRealPlayer(*member.player)) member.lastNeeded = now;
    if (member.player->GetState() == State::InBattle && now - member.lastNeeded > kTimeoutSeconds)
      member.player->Leave();
  }
}

bool SimulatedCrowd::IsOffline() const {
  return std::ranges::all_of(_members, [](const CrowdMember& member) { return member.player->IsOffline(); });
}

bool SimulatedCrowd::IsSimulated(int user) const {
  return std::ranges::any_of(_members, [user](const CrowdMember& member) { return member.player->UserID() == user; });
}

bool SimulatedCrowd::IsWithRealPlayer(const SimulatedPlayer& player, int other) const {
  return player.GetState() == State::InBattle && std::ranges::any_of(player.Room().fighters, [&](const auto& entry) {
           const SimulatedPlayer::Fighter& fighter = entry.second;
           // A fighter with an owner is a bot. The searching user is left out in Follow, since he
           // may still be listed in the battle that he is leaving.
           return !fighter.owner && fighter.user != other && !IsSimulated(fighter.user);
         });
}

}  // namespace backend
