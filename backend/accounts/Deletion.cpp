#include "backend/accounts/Deletion.h"

#include "backend/Backend.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;

namespace backend {

void RemoveDue(Backend& backend) {
  const int64_t now = Time::UtcMilliseconds() / 1000;
  for (const Account* each : backend.accounts.All()) {
    Account* const account = backend.accounts.Find(each->Id());
    const int id = account->Id(), clan = account->clan;
    if (account->deletionTime == 0 || account->deletionTime >= now) continue;
    const std::initializer_list<Application*> places{&backend.gameLogic, &backend.clans, &backend.social};
    if (std::ranges::any_of(places, [id](const Application* place) { return place->IsHere(id); })) continue;
    for (Application* const place : places) place->Dismiss(*account);
    const std::vector<int> friends = account->friends;
    const std::string name = account->info.un;
    const Clan* const own = backend.accounts.FindClan(clan);
    const int founder = own ? own->founder : 0;
    backend.accounts.Remove(*account);
    Log::Info("[Accounts] {0} is deleted, as its player has wanted", id);
    backend.clans.SendToRoom(clan, MessageOf(clan::EvLeave{Clans::About(id), name}));
    if (const Clan* const left = backend.accounts.FindClan(clan); left && left->founder != founder) {
      backend.clans.SendToRoom(
          clan, MessageOf(clan::EvChangeMemberLevel{Clans::About(id), left->founder, MemberAccessLevel::Owner}));
    }
    backend.social.SendRemoval(id, friends);
  }
}

}  // namespace backend
