#include "game/ui/battle/popups/respawn/KillerInfoPanel.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/types/BattleUnitType.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/WeaponPart.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/panels/messages/FragSigns.h"
#include "game/ui/battle/popups/PopupScores.h"
#include "game/uikit/ItemPicture.h"

using namespace engine;
using battle::KillerType;

namespace {

template <class Item, class Type>
CCItem* FirstOfType(const ItemList<Item>& items, Type Item::*field, Type type) {
  const auto found = std::ranges::find_if(items, [&](const auto& item) { return *item.*field == type; });
  return found != items.end() ? found->get() : nullptr;
}

CCItem* KillstreakOfType(KillStreakType type) {
  return FirstOfType(ShopManager::Instance().KillStreaks, &KillStreak::KType, type);
}

CCItem* KillstreakWithWeapon(WeaponType weapon) {
  switch (weapon) {
    case WeaponType::FLAMER:
      return KillstreakOfType(KillStreakType::Flamer);
    case WeaponType::GATLING_GUN:
      return KillstreakOfType(KillStreakType::Juggernaut);
    case WeaponType::HAND_GUN_SHIELD:
      return KillstreakOfType(KillStreakType::Shield);
    default:
      return nullptr;
  }
}

CCItem* LauncherOfRocket(std::optional<int> id) {
  CCItem* const launcher = id ? FindItem(ShopManager::Instance().KillStreaks, *id) : nullptr;
  if (!id) {
    Log::Error(
        "[KillerInfoPopupV2.KilledByPlayerState.Fill] Can't find shop killstreak because KillerDamageSourceInnerID has "
        "no value!");
  } else if (!launcher) {
    Log::Error("[KillerInfoPopupV2.KilledByPlayerState.Fill] Can't find shop killstreak with id '{0}'", *id);
  }
  return launcher;
}

CCItem* ItemOfUnit(BattleUnitType unit, std::optional<int> id) {
  using enum BattleUnitType;
  const ShopManager& shop = ShopManager::Instance();
  const bool isThrown = unit == Grenade || unit == ClusterExplosiveGrenadeChild;
  KillStreak* const caller = isThrown || !id ? nullptr : FindItem(shop.KillStreaks, *id);
  if (caller) return caller;
  switch (unit) {
    case Turret:
    case TurretMovable:
      return KillstreakOfType(KillStreakType::Turret);
    case RadioCar:
      return KillstreakOfType(KillStreakType::RCBombCar);
    case PlaneBombingLineProjectile:
      return KillstreakOfType(KillStreakType::PlaneBombingLine);
    case RocketArtilleryProjectile:
      return KillstreakOfType(KillStreakType::RocketArtillery);
    case Dog:
      return KillstreakOfType(KillStreakType::Dog);
    case Rocket:
      return LauncherOfRocket(id);
    case Grenade:
      return FindItem(shop.Grenades, id.value_or(0));
    case ClusterExplosiveGrenadeChild:
      return FirstOfType(shop.Grenades, &::Grenade::GrenadeType, GrenadeType::ClusterExplosive);
    default:
      Log::Error("[KillerInfoPopup.Fill] Unknown killer battle unit type '{0}'", unit);
      return nullptr;
  }
}

// The weapon's icon with the paint that the killer uses.
Sprite* PaintedPictureOf(Weapon& weapon, const IBattlePlayer* killer) {
  const IWeaponController* const weapons = killer ? killer->WeaponController() : nullptr;
  BattleWeapon* const held = weapons ? weapons->GetWeaponByType(weapon.WeaponType) : nullptr;
  const BattleWeaponPart* const skin = held ? held->WeaponParts.Find(WeaponPartType::SKIN) : nullptr;
  return PaintedWeaponPicture(weapon, skin ? skin->SystemName : "");
}

}  // namespace

ENGINE_DESCRIBE(KillerInfoPanel) {
  using P = KillerInfoPanel;
  is.Fields<&P::_killedByPlayerState, &P::_killedByBombState, &P::_otherCauseState, &P::_otherCause>();
}

void KillerInfoPanel::Init(IBattle& battle) {
  _battle = &battle;
  _killedByPlayerState->Owner().SetActive(false);
  _killedByBombState->SetActive(false);
  _otherCauseState->SetActive(false);

  // The scoreboard may receive this death later than the popup opens. Until then, its latest entry is the player's
  // previous death, so the panel is filled again when the new entry arrives.
  GameScore& score = battle.GameMode().GameScore();
  _deaths.End();
  score.OnLocalPlayerDeathFragAddedEvent.Add(_deaths, [this](const FragKill& frag) { Fill(frag); });
  const FragKill* latest = nullptr;
  for (const FragKill& frag : score.Frags()) {
    if (frag.IsKilledALocalPlayer() && (!latest || frag.TimeKill > latest->TimeKill)) latest = &frag;
  }
  if (latest) Fill(*latest);
}

void KillerInfoPanel::Fill(const FragKill& deathFrag) {
  const bool isByBomb =
      deathFrag.KillerType == KillerType::BattleUnit &&
      deathFrag.KillerDamageSourceInnerType == static_cast<uint8_t>(BattleUnitType::BombInBombGameMode);
  _killedByBombState->SetActive(isByBomb);
  _killedByPlayerState->Owner().SetActive(!isByBomb);
  _cardUpdates.End();
  if (isByBomb) return;

  _killedByPlayerState->Fill(DescribeKiller(deathFrag));
  _killedByPlayerState->FillVitals(deathFrag.KillerHealth, deathFrag.KillerEnergy);
  IBattlePlayer* const killer = _battle->GetPlayer(deathFrag.KillerActorID);
  FillDeadlyItem(deathFrag.WithLauncher(), killer);
  // The player's grenade can still kill his killer.
  GameScore& score = _battle->GameMode().GameScore();
  score.OnAddFragEvent.Add(_cardUpdates, [this, &score, opponent = deathFrag.KillerUserID](auto&&) {
    _killedByPlayerState->FillDuel(score.PersonalScores().GetScore(opponent));
  });
  if (!killer) return;
  const auto follow = [this](Combatant& him, bool) { _killedByPlayerState->FillVitals(him.Health(), him.Armor()); };
  killer->OnHealthChangedEvent.Add(_cardUpdates, follow);
  killer->OnEnergyChangedEvent.Add(_cardUpdates, follow);
}

void KillerInfoPanel::Explain(std::string_view term) {
  _deaths.End();
  _cardUpdates.End();
  _killedByPlayerState->Owner().SetActive(false);
  _killedByBombState->SetActive(false);
  _otherCauseState->SetActive(true);
  _otherCause->SetTerm(term);
}

KillerCard::Killer KillerInfoPanel::DescribeKiller(const FragKill& frag) const {
  const GameScore& score = _battle->GameMode().GameScore();
  KillerCard::Killer killer{.Name = frag.KillerShowedName,
                            .Clan = frag.KillerClanTag,
                            .Level = frag.KillerLvl,
                            .Duel = score.PersonalScores().GetScore(frag.KillerUserID)};
  if (frag.IsKillerALocalPlayer()) {
    killer.HasKilledHimself = true;
    killer.Level = LocalUser::Level();
    if (killer.Clan.empty()) killer.Clan = Localisation::Translate("Gui/txtNoClan");
  }
  if (const ScorePlayer* const listed = score.GetPlayer(frag.KillerUserID)) {
    killer.Code = Format(LocalUser::Permission().ExtraUserId ? "{0} [ID:{1}] [LVL:{2}]" : "{0}", listed->CodeID,
                         frag.KillerUserID, frag.KillerLvl);
  }
  if (const IBattlePlayer* const player = _battle->GetPlayerByUserID(frag.KillerUserID)) {
    killer.CardId = player->Profile().CardId;
    killer.Medal1 = player->Profile().Medal1;
  }
  return killer;
}

void KillerInfoPanel::FillDeadlyItem(const FragKill& frag, const IBattlePlayer* killer) {
  Weapon* const weapon = frag.KillerType == KillerType::Weapon
                             ? FindItem(ShopManager::Instance().Weapons, frag.KillerDamageSourceInnerID.value_or(0))
                             : nullptr;
  if (!weapon) return _killedByPlayerState->FillItem(FindDeadlyItem(frag));
  _killedByPlayerState->FillWeapon(*weapon, PaintedPictureOf(*weapon, killer));
  const GameModeType mode = _battle->GameMode().Type();
  if (mode == GameModeType::DEATHMATCH_KNIVES || mode == GameModeType::GUN_GAME)
    _killedByPlayerState->HideWeaponLevel();
}

CCItem* KillerInfoPanel::FindDeadlyItem(const FragKill& frag) {
  const uint8_t kind = frag.KillerDamageSourceInnerType.value_or(0);
  if (frag.KillerType == KillerType::Weapon) {
    KillStreak* const lender = FragSigns::KillstreakOfWeapon(frag);
    return lender ? lender : KillstreakWithWeapon(static_cast<WeaponType>(kind));
  }
  if (frag.KillerType != KillerType::BattleUnit) return nullptr;  // killed without an item, for example by a fall
  return ItemOfUnit(static_cast<BattleUnitType>(kind), frag.KillerDamageSourceInnerID);
}

ENGINE_DESCRIBE(KillerInfoPopupV2) {
  is.Base<DeadPlayerPopup>();
  is.Fields<&KillerInfoPopupV2::_killerInfoPanel, &KillerInfoPopupV2::_nextLifeLabel>();
}

void KillerInfoPopupV2::Init(IBattle& battle, const BaseGameMode& gameMode) {
  _gameMode = &gameMode;
  AddScoresButton(*this);
  _killerInfoPanel->Init(battle);
  OnFrame();
}

void KillerInfoPopupV2::ShowNextLife(int seconds) {
  if (seconds == std::exchange(_shownSeconds, seconds)) return;
  _nextLifeLabel->Owner().SetActive(seconds > 0);
  _nextLifeLabel->SetParameter("SEC", ToText(seconds));
}

void KillerInfoPopupV2::OnFrame() {
  if (_gameMode) ShowNextLife((_gameMode->TimeTillAutoSpawnMSec() + 999) / 1000);
}
