/*
 * Chooses between two kinds of impact effect. A type without an effect name gets the first-look
 * effect, made for the player; a type with a name gets the third-look effect of the base class.
 * Each impact thus has one source, never both.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerImpactController.h"

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/players/impacts/FirstlLookImpactController.h"
#include "game/profile/items/AdditionalValues.h"

TopDownLocalPlayerImpactController::TopDownLocalPlayerImpactController(IBattlePlayer& owner,
                                                                       float serverResponseCheckoutTime)
    : ThirdlLookImpactController(owner, owner.Body(), serverResponseCheckoutTime), _player(&owner) {}

std::unique_ptr<BaseImpactEffect> TopDownLocalPlayerImpactController::CreateEffect(ImpactType type) {
  return ImpactTypeToEffectName(type).empty() ? FirstlLookImpactController::EffectOf(type, *_player)
                                              : ThirdlLookImpactController::CreateEffect(type);
}
