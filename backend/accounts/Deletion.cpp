/*
 * Deletes each account that is past its deletion time and that no application reports as present.
 * It first has the applications dismiss the account, then notes what the messages need, removes
 * the account, and finally informs clan rooms and friends.
 */
#include "backend/accounts/Deletion.h"

#include "backend/Backend.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;

namespace backend {

void RemoveDue(Backend& backend) {
  const int64_t now = Time::UtcMilliseconds() / 1000;
  // The list is a separate vector, so removing an account doesn't disturb the loop.
  for (const Account* each : backend.accounts.All()) {
    Account* const account = backend.accounts.Find(each->Id());
    const int id = account->Id(), clan = account->clan;
    // Zero means that no deletion is planned. A time of 100 is due from second 101.
    if (account->deletionTime == 0 || account->deletionTime >= now) continue;
    const std::initializer_list<Application*> places{&backend.gameLogic, &backend.clans, &backend.social};
    if (std::ranges::any_of(places, [id](const Application* place) { return place->IsHere(id); })) continue;
    for (Application* const place : places) place->Dismiss(*account);
    // Copied because the reference to the account ends with its removal.
    const std::vector<int> friends = account->friends;
    const std::string name = account->info.un;
    std::vector<int> founded, applications;  // ids of clans; a founder may have left his
    for (const auto& [number, each] : backend.accounts.Clans()) {
      if (each.founder == id) founded.push_back(number);
      if (std::ranges::count(each.applicants, id, &Clan::Applicant::user) > 0) applications.push_back(number);
    }
    backend.accounts.Remove(*account);
    Log::Info("[Accounts] {0} is deleted, as its player has wanted", id);
    backend.clans.SendToRoom(clan, MessageOf(clan::EvLeave{Clans::About(id), name}));
    for (const int number : founded) {
      const Clan* const left = backend.accounts.FindClan(number);
      // The clan is gone if the founder was its last member. Otherwise `founder` already names the
      // successor, whom the message announces.
      if (!left) continue;
      backend.clans.SendToRoom(
          number, MessageOf(clan::EvChangeMemberLevel{Clans::About(id), left->founder, MemberAccessLevel::Owner}));
    }
    for (const int number : applications) {
      backend.clans.SendToRoom(number, MessageOf(clan::EvDeclineInvite{Clans::About(id), id, id}));
    }
    backend.social.SendRemoval(id, friends);
  }
}

}  // namespace backend
