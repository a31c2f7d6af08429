// The server simulates no bots: it says whose client runs each one, and lets nobody else speak for it.

#include "backend/battle/Fighters.h"
#include "backend/battle/Room.h"
#include "game/battle/protocol/events/PlayerEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

bool Room::HasBots() const {
  return _properties.AIMode == BattleAIMode::SinglePlayerAI || _properties.AIMode == BattleAIMode::MultiPlayerAI;
}

void Room::FillWithBots() {
  if (!HasBots() || ChooseOwner() == 0) return;
  while (std::ssize(_members) < _properties.MaxPlayers) {
    const uint8_t owner = ChooseOwner();
    Member& bot = Add(BotFighter(), _rules->ChooseBotsTeam(*this));
    NameBot(bot.data, bot.actor);
    bot.owner = owner;
    TellArrival(bot);
  }
}

void Room::MakeWayForPlayer(BattleTeam team) {
  if (std::ssize(_members) < _properties.MaxPlayers) return;
  auto bot =
      std::ranges::find_if(_members, [&](const Member& member) { return member.IsBot() && member.team == team; });
  if (bot == _members.end()) bot = std::ranges::find_if(_members, &Member::IsBot);
  if (bot != _members.end()) Remove(bot->actor);
}

// The connected player who runs the fewest; 0 when there is none.
uint8_t Room::ChooseOwner() const {
  uint8_t chosen = 0;
  ptrdiff_t fewest = std::numeric_limits<ptrdiff_t>::max();
  for (const Member& player : _members) {
    if (!player.guest) continue;
    const ptrdiff_t bots = std::ranges::count(_members, player.actor, &Member::owner);
    if (bots >= fewest) continue;
    fewest = bots;
    chosen = player.actor;
  }
  return chosen;
}

void Room::HandBotsOver() {
  for (Member& bot : _members) {
    if (!bot.IsBot()) continue;
    if (const Member* owner = FindActor(bot.owner); owner && owner->guest) continue;
    bot.owner = ChooseOwner();
    if (bot.owner != 0) TellBattle(MessageOf(PassBotEvent{.ActorID = bot.owner, .PassedBotActorID = bot.actor}));
  }
}

Member* Room::FindActing(const Guest& guest, std::optional<uint8_t> bot) {
  Member* const player = FindGuest(guest);
  if (!player || !bot) return player;
  Member* const acting = FindActor(*bot);
  return acting && acting->owner == player->actor ? acting : nullptr;
}

}  // namespace backend
