#include "game/battle/players/local/FirstLookBattlePlayerForSpectating.h"

#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/control/spectator/MoveControllerForSpectator.h"
#include "game/battle/control/spectator/SoldierControllerForSpectating.h"
#include "game/battle/hands/carried/FirstLookWeaponsControllerForSpectating.h"
#include "game/battle/hands/shot/ShotControllerForSpectating.h"
#include "game/input/battle/Controlled.h"

using namespace engine;
using Spectator = FirstLookBattlePlayerForSpectating;

namespace {

class SpectatorCommands : public Object, public IControlledSpectator {
 public:
  explicit SpectatorCommands(MoveControllerForSpectator& move) : _move(&move) {}

  void FollowNextPlayer() override { _move->IncreaseCurPlayerToFollowIndex(); }
  void FollowPrevPlayer() override { _move->DecreaseCurPlayerToFollowIndex(); }
  void UnfollowPlayer() override { _move->UnfollowPlayer(); }
  void ToggleViewType() override { _move->ToggleViewType(); }

 private:
  Ref<MoveControllerForSpectator> _move;
};

}  // namespace

struct Spectator::Controllers {
  Controllers(Spectator& body, const ShotAssistSetting& assist, IBattle& battle)
      : soldier(body, assist, battle), commands(body.MoveController()) {}

  SoldierControllerForSpectating soldier;
  SpectatorCommands commands;
  ShotControllerForSpectating shots;
  FirstLookWeaponsControllerForSpectating weapons;
};

ENGINE_DESCRIBE(FirstLookBattlePlayerForSpectating) {
  is.Fields<&Spectator::_camera, &Spectator::_audio, &Spectator::_speakerAudio>();
}

Spectator::FirstLookBattlePlayerForSpectating() {
  _isDead = false;
  _profile.UserName = "LocalPlayer_Spectator";
  Combatant::SetTeam(BattleTeam::Swat);
}

Spectator::~FirstLookBattlePlayerForSpectating() = default;

void Spectator::Init(ActorId, const battle::PlayerDataDataContract&, const battle::ShotAssistConfigDataContract& sadc,
                     IBattle& battle) {
  _controllers = std::make_unique<Controllers>(*this, ShotAssistSetting::FromDataContract(sadc), battle);
}

MoveControllerForSpectator& Spectator::MoveController() const {
  return *GetComponent<MoveControllerForSpectator>();
}

IControlledSpectator& Spectator::ControlledSpectator() {
  return _controllers->commands;
}

IControlledFighter& Spectator::Controlled() {
  return _controllers->commands;
}

ISoldierController* Spectator::SoldierController() const {
  return _controllers ? &_controllers->soldier : nullptr;
}

IShotController* Spectator::ShotController() const {
  return _controllers ? &_controllers->shots : nullptr;
}

IWeaponController* Spectator::WeaponController() const {
  return _controllers ? &_controllers->weapons : nullptr;
}
