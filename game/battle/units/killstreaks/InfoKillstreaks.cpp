#include "game/battle/units/killstreaks/InfoKillstreaks.h"

#include "engine/storage/Resources.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/killstreaks/KillstreakLooks.h"
#include "game/battle/views/items/ItemSounds.h"

// Plays the sound for the start or the end of a disguise, which players nearby can hear.
static void PlayToggleSound(const IBattlePlayer& owner) {
  if (engine::AudioSource* const source = owner.Audio())
    ItemSounds::Play(*source, engine::Resources::Load<engine::Sound>("Sounds/Units/Cloak"));
}

void BattleKillstreakSpy::OnActivated() {
  IBattlePlayer& owner = KillstreakOwner();
  if (owner.IsDead()) return;
  const bool isEnemy = !owner.IsLocalPlayer() && Battle().GameMode().IsPlayerEnemyForLocalPlayer(owner);
  _paints = KillstreakLooks::Disguise(isEnemy ? "SpyTotalInvisible" : "Spy").paints;
  KillstreakLooks::Dress(owner, &KillstreakLooks::Costume::paints, _paints);
  KillstreakLooks::DisguiseWeapons(owner, _paints);
  PlayToggleSound(owner);
}

// Renews the disguise, so that it includes weapons that the spy takes in hand later.
void BattleKillstreakSpy::Update() {
  BattleKillstreakBase::Update();
  if (!_paints.empty() && !KillstreakOwner().IsDead()) KillstreakLooks::DisguiseWeapons(KillstreakOwner(), _paints);
}

void BattleKillstreakSpy::OnFinished() {
  if (!KillstreakOwner().IsDead()) PlayToggleSound(KillstreakOwner());
  RestoreLooks();
}

void BattleKillstreakSpy::RestoreLooks() {
  if (std::exchange(_paints, {}).empty()) return;
  KillstreakLooks::Dress(KillstreakOwner(), &KillstreakLooks::Costume::paints, {});
  KillstreakLooks::DisguiseWeapons(KillstreakOwner(), {});
}
