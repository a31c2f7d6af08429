/*
 * Sets and removes the player's clan, and raises the event only after the new state is stored and,
 * if wanted, sent to the game-logic server.
 */
#include "engine/base/Log.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"

void LocalUser::SetClan(std::shared_ptr<ClanExtended> clan, bool sendToGM) {
  if (!clan) {
    engine::Log::Error("[LocalUser.SetClan(...)] Argument is null");
    return;
  }
  // The same clan is updated in place, so the existing object stays in use and neither the message
  // nor the event follows.
  if (_clan && _clan->ClanID == clan->ClanID) return _clan->UpdateInfo(*clan);
  _clan = std::move(clan);
  if (sendToGM) ClansAjaxManager::Instance().SendSetClanToGM(_clan.get());
  OnClanHasBeenSetEvent();
}

void LocalUser::RemoveClan(bool sendToGM) {
  if (!_clan) return;
  _clan.reset();
  if (sendToGM) ClansAjaxManager::Instance().SendSetClanToGM(nullptr);
  OnClanHasBeenRemovedEvent();
}
