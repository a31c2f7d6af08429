#include "game/battle/players/local/FirstLookBattlePlayer.h"

#include "game/battle/control/SoldierController.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/hands/carried/FirstLookWeaponController.h"
#include "game/battle/hands/grenades/FirstLookHands.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/shot/ShotController.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/units/killstreaks/KillstreakKits.h"
#include "game/battle/views/wear/FirstLookPlayerAppearance.h"

using namespace engine;

ENGINE_DESCRIBE(FirstLookBattlePlayer) {
  is.Base<BaseLocalBattlePlayer>();
  using P = FirstLookBattlePlayer;
  is.Fields<&P::_handsContainer, &P::_grenadesHands, &P::_trajectoryRenderersCtrl, &P::_appearance>();
}

const SceneObject& FirstLookBattlePlayer::ShotOrigin() const {
  return *SoldierController()->ShootingOrigin();
}

std::unique_ptr<IShotController> FirstLookBattlePlayer::CreateShotController(IBattle& battle) {
  return std::make_unique<::ShotController>(battle, *this);
}

std::unique_ptr<IWeaponController> FirstLookBattlePlayer::CreateWeaponController(IBattle&) {
  return std::make_unique<FirstLookWeaponController>(*_handsContainer, *ShotController());
}

std::unique_ptr<BattleKillstreaksController> FirstLookBattlePlayer::CreateKillstreaksController(IBattle& battle) {
  return std::make_unique<FirstLookBattleKillstreaksController>(*this, battle, _handsContainer.Get());
}

std::unique_ptr<ISoldierController> FirstLookBattlePlayer::CreateSoldierController(
    const battle::MotorSettingDataContract& msdc, const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) {
  SceneObject* const calculator = FighterManager::GetPlayerCalculator(nullptr);
  if (!calculator) throw std::runtime_error("The local fighter has nothing to walk with");
  return std::make_unique<::SoldierController>(*this, SoldierControlSettings(msdc),
                                               ShotAssistSetting::FromDataContract(sadc), battle, *calculator);
}

std::unique_ptr<FirstLookGrenadesBattleUnitController> FirstLookBattlePlayer::CreateGrenadesController(
    IBattle& battle) {
  return std::make_unique<FirstLookGrenadesBattleUnitController>(battle, *this, _trajectoryRenderersCtrl.Get(),
                                                                 *_grenadesHands);
}

void FirstLookBattlePlayer::InitPlayerAppearance(const battle::KitDC& kit) {
  _appearance->Init(kit.Wears ? &*kit.Wears : nullptr,
                    {dynamic_cast<IFirstLookSkinManager*>(WeaponController()), GrenadesCtrl(),
                     dynamic_cast<IFirstLookSkinManager*>(BattleKillstreakCtrl())});
}

std::string FirstLookBattlePlayer::RefreshView() {
  _appearance->RefreshView(SkinLoadingInfo::SkinTeamOf(Team()));
  return _appearance->currentSkinInfo.SkinSystemName;
}

void FirstLookBattlePlayer::RefreshViewManagers() {
  _appearance->RefreshViewManagers(true);
}
