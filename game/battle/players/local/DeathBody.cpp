#include "game/battle/players/local/DeathBody.h"

#include "game/battle/players/FighterManager.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

void DeathBody::Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle) {
  const SceneObject* const body = FighterManager::GetRemotePlayer(LayersHelper::IGNORE_PHYSICS, nullptr);
  _dummy = body ? body->GetComponent<ThirdLookBattlePlayer>() : nullptr;
  if (!_dummy) return;
  _dummy->Init(actorNr, playerData, battle);
  _dummy->Owner().SetActive(false);
}

void DeathBody::Dress(const battle::KitDC& kit) {
  if (_dummy && kit.Wears) _dummy->PlayerAppearance().Init(*kit.Wears);
}

void DeathBody::LoadOutfit(BattleTeam team) {
  if (!_dummy) return;
  _dummy->PlayerAppearance().isEnemy = false;
  _dummy->PlayerAppearance().Spawn(team);
}

void DeathBody::Fall(const IBattlePlayer& victim, bool endGame, const Vec3& shotImpulse, PlayerHitZone hz,
                     battle::KillerType kt) {
  if (!_dummy) return;
  _dummy->Owner().SetActive(true);
  _dummy->SpawnBody(victim.WorldPosition(), victim.Body().EulerAngles(), victim.Team());
  _dummy->StopInterpolation();
  _dummy->Kill(endGame, shotImpulse, hz, kt);
}

void DeathBody::Hide() {
  if (!_dummy || !_dummy->Owner().IsActiveSelf()) return;
  _dummy->Hide();
  _dummy->Owner().SetActive(false);
}

void DeathBody::AddToPool() {
  if (_dummy) std::exchange(_dummy, nullptr)->AddToPool();
}

SceneObject* DeathBody::Object() const {
  return _dummy ? &_dummy->Owner() : nullptr;
}
