#include "game/battle/units/killstreaks/InfoKillstreaks.h"

#include "engine/audio/AudioSource.h"
#include "engine/storage/Resources.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/killstreaks/KillstreakLooks.h"

// Whoever is near hears both.
static void PlayChange(const IBattlePlayer& owner) {
  if (engine::AudioSource* const source = owner.Audio())
    source->PlayOnce(engine::Resources::Load<engine::Sound>("Sounds/Units/Cloak"));
}

void BattleKillstreakSpy::OnActivated() {
  IBattlePlayer& owner = KillstreakOwner();
  if (owner.IsDead()) return;
  const bool isEnemy = !owner.IsLocalPlayer() && Battle().GameMode().IsPlayerEnemyForLocalPlayer(owner);
  const std::string paints = KillstreakLooks::Disguise(isEnemy ? "SpyTotalInvisible" : "Spy").paints;
  _isDisguised = true;
  KillstreakLooks::Dress(owner, &KillstreakLooks::Costume::paints, paints);
  KillstreakLooks::DisguiseWeapons(owner, paints);
  PlayChange(owner);
}

void BattleKillstreakSpy::OnFinished() {
  if (!KillstreakOwner().IsDead()) PlayChange(KillstreakOwner());
  RestoreLooks();
}

void BattleKillstreakSpy::RestoreLooks() {
  if (!std::exchange(_isDisguised, false)) return;
  KillstreakLooks::Dress(KillstreakOwner(), &KillstreakLooks::Costume::paints, {});
  KillstreakLooks::DisguiseWeapons(KillstreakOwner(), {});
}
