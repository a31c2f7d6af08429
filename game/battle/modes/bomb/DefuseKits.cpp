#include "game/battle/modes/bomb/DefuseKits.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/units/objects/DefuseKit.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/net/battle/modes/BuyRoundEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/Variants.h"

using namespace engine;
using namespace battle;

namespace {

// Attaches the kit to the bearer's back. The local player does not see his own.
void AttachToBody(CS_DefuseKitBattleUnitView& kit, IBattlePlayer& bearer) {
  const auto* const other = dynamic_cast<const ThirdLookBattlePlayer*>(&bearer);
  if (!other) return kit.AttachBombToFirstLookPlayer(bearer.Body());
  const PlayerBone* const spine = other->ThirdLookMainAnimator().GetBodyPart(HumanBone::Spine);
  if (!spine || !spine->boneTransform) return;
  kit.AttachBombToThirdLookPlayer(*spine->boneTransform,
                                  BombInBombGameModeBattleUnitView::ThirdLookPlayerBoneToAttachBomb::Spine);
}

}  // namespace

DefuseKits::DefuseKits(IBattle& battle, float minDistToPickDroppedDefuseKit)
    : _battle(&battle), _distToPick(minDistToPickDroppedDefuseKit) {}

bool DefuseKits::Has(const IBattlePlayer& fighter) const {
  return std::ranges::any_of(_kits, [&](const Ref<Kit>& kit) { return kit && kit->Bearer() == &fighter; });
}

void DefuseKits::Join() {
  for (const Ref<BattleUnitBase>& unit : _battle->BattleUnits()) {
    auto* const kit = dynamic_cast<Kit*>(unit.Get());
    if (!kit) continue;
    if (kit->Bearer()) {
      Pick(kit, kit->Bearer());
      continue;
    }
    // The record has the place where the kit was dropped, which is above the ground. Let it fall, as the others saw it.
    _kits.emplace_back(kit);
    kit->Drop(kit->CurrentPosition(), Vec3::Forward());
  }
}

DefuseKits::Kit* DefuseKits::Find(int16_t unitID) const {
  return dynamic_cast<Kit*>(_battle->GetBattleUnit(unitID));
}

void DefuseKits::Pick(Kit* kit, IBattlePlayer* bearer) {
  if (!kit || !bearer)
    return Log::Error("[CS_BombGameMode.ProcessPickDefuseKitEvent] Can't find the kit or its bearer!");
  if (std::ranges::find(_kits, kit, &Ref<Kit>::Get) == _kits.end()) _kits.emplace_back(kit);
  kit->Pick(*bearer);
  if (kit->View()) AttachToBody(*kit->View(), *bearer);
  OnDefuseKitHasBeenPickedEvent(*bearer);
}

bool DefuseKits::ProcessUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  return Dispatch(
      ev,
      [&](const CS_PickDefuseKitEvent& picked) {
        // For a new kit, the event contains the record of its unit instead of an id.
        Kit* const kit = picked.DefuseKitBattleUnitID ? Find(*picked.DefuseKitBattleUnitID)
                         : picked.DefuseKitBattleUnitDC
                             ? dynamic_cast<Kit*>(_battle->AddBattleUnit(*picked.DefuseKitBattleUnitDC))
                             : nullptr;
        Pick(kit, _battle->GetPlayer(picked.BearerActorID));
      },
      [&](const CS_DropDefuseKitEvent& dropped) {
        Kit* const kit = Find(dropped.DefuseKitBattleUnitID);
        if (!kit) {
          return Log::Error("[CS_BombGameMode.ProcessDropDefuseKitEvent] Can't find defuse kit with id '{0}' to drop!",
                            dropped.DefuseKitBattleUnitID);
        }
        const Direction toss = dropped.DropDirection.value_or(Direction{kit->CurrentPosition(), Vec3::Forward()});
        kit->Drop(toss.Origin, toss.Rotation);
        OnDefuseKitHasBeenDroppedEvent();
      });
}

bool DefuseKits::ProcessResponse(const GameModeUniqueOperationResponse& response) {
  const auto* const picked = dynamic_cast<const CS_PickDroppedDefuseKitResponse*>(&response);
  if (!picked) return false;
  if (picked->IsSuccessful() && picked->DefuseKitBattleUnitID) {
    Pick(Find(*picked->DefuseKitBattleUnitID), _battle->FindRequester(picked->BotActorID));
  }
  return true;
}

// Requests a dropped kit when the local player of Swat walks over it, unless he has one.
void DefuseKits::CustomUpdate() {
  std::erase_if(_kits, [](const Ref<Kit>& kit) { return !kit; });
  IBattlePlayer& local = *_battle->LocalPlayer();
  const Kit* near = nullptr;
  for (const Ref<Kit>& kit : _kits) {
    if (!kit->Bearer() && Distance(kit->CurrentPosition(), local.WorldPosition()) < _distToPick) near = kit.Get();
  }
  const bool mayPick = near && !local.IsDead() && local.Team() == BattleTeam::Swat && !Has(local);
  if (std::exchange(_requestedKit, mayPick ? near : nullptr) == near || !mayPick) return;
  IBattleRequests* const requests = _battle->RequestsOf(local.ActorID());
  if (requests) requests->Send(CS_PickDroppedDefuseKitRequest{.DefuseKitBattleUnitID = near->UnitID()});
}
