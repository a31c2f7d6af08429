// The server simulates no bots. It assigns each bot to a client, and accepts messages about it only from that client.

#include "backend/battle/Room.h"
#include "backend/battle/kits/Bots.h"
#include "game/net/battle/events/PlayerEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

bool Room::HasBots() const {
  return _properties.AIMode == BattleAIMode::SinglePlayerAI || _properties.AIMode == BattleAIMode::MultiPlayerAI;
}

int Room::PlayersLevel() const {
  int sum = 0;
  for (const Fighter& fighter : _fight.Fighters()) {
    if (!fighter.IsBot()) sum += fighter.dossier.profile.ActorInfo->Level;
  }
  return sum / std::max(CountPlayers(), 1);
}

void Room::FillWithBots() {
  while (HasBots() && std::ssize(_fight.Fighters()) < _properties.MaxPlayers) {
    const BattleTeam team = _fight.Rules().ChooseBotsTeam();
    std::vector<std::string> names;
    bool hasSniper = false;
    for (const Fighter& other : _fight.Fighters()) {
      names.push_back(other.dossier.profile.UserName);
      hasSniper |= other.IsBot() && other.team == team && Bots::IsSniper(other.dossier.ownedGear);
    }
    const uint8_t actor = NextActor();
    Fighter& bot = _fight.Add(actor, Bots::Make({actor, PlayersLevel(), !hasSniper, names}), team);
    if (const Member* const owner = ChooseOwner()) _fight.HandOver(bot, owner->actor);
    SendArrival(bot);
  }
}

// If the room is full, removes one bot, so that a player can join `team`. Prefers a bot of this team, then a dead one,
// and then the one with the fewest points.
void Room::MakeWayForPlayer(BattleTeam team) {
  if (std::ssize(_fight.Fighters()) < _properties.MaxPlayers) return;
  const Fighter& spare = *std::ranges::min_element(_fight.Fighters(), {}, [&](const Fighter& fighter) {
    return std::tuple(!fighter.IsBot(), fighter.team != team, fighter.life.has_value(), fighter.ScoreRow().Points);
  });
  if (spare.IsBot()) Remove(spare.actor);
}

int Room::CountBotsOf(const Member& member) const {
  return static_cast<int>(std::ranges::count_if(_fight.Fighters(), [&](const Fighter& fighter) {
    return fighter.IsBot() && fighter.clientActor == member.actor;
  }));
}

// Returns the player who runs the fewest bots, or null if no client can run any.
const Member* Room::ChooseOwner() const {
  const Member* chosen = nullptr;
  for (const Member& member : _members) {
    if (!member.IsInBattle() || !member.player->runsBots || member.isStalled) continue;
    if (!chosen || CountBotsOf(member) < CountBotsOf(*chosen)) chosen = &member;
  }
  return chosen;
}

// Marks players whose clients send nothing about their bots. Such a client may hang long before its connection times
// out.
void Room::NoticeStalledOwners() {
  for (const Fighter& bot : _fight.Fighters()) {
    Member* const owner = bot.IsBot() ? FindActor(bot.clientActor) : nullptr;
    if (owner && owner->IsInBattle() && _fight.IsOverdue(bot)) owner->isStalled = true;
  }
}

void Room::HandBotsOver() {
  if (_state != State::Playing) return;
  for (Fighter& bot : _fight.Fighters()) {
    if (!bot.IsBot()) continue;
    const Member* const owner = FindActor(bot.clientActor);
    const bool isOrphan = !owner || !owner->IsInBattle();
    // A newcomer's client takes over only dead bots, because a bot behaves a little differently on another client, and
    // players would notice this.
    const bool mayBeShared = !bot.life && !bot.spawnWish;
    if (!isOrphan && !owner->isStalled && !mayBeShared) continue;

    const Member* const next = ChooseOwner();
    if (!next) {
      if (isOrphan && bot.clientActor != 0) _fight.HandOver(bot, 0);
    } else if (isOrphan || owner->isStalled || CountBotsOf(*owner) > CountBotsOf(*next) + 1) {
      _fight.HandOver(bot, next->actor);
      SendToAll(MessageOf(PassBotEvent{.ActorID = next->actor,
                                       .PassedBotActorID = bot.actor,
                                       .GameModeMoney = bot.money > 0 ? std::optional(bot.money) : std::nullopt}));
      _fight.GetKillstreaks().SendPoints(bot);
      if (bot.life) _fight.SendSpeedFactor(bot);
    }
  }
}

}  // namespace backend
