#pragma once

#include "engine/base/Event.h"
#include "game/core/types/LayersHelper.h"

namespace engine {
class Camera;
}
class BaseThirdLookCombatUnit;
class IBattlePlayersList;
class IFirstLookBattlePlayer;
class IPlayersRelationshipsController;

// Checks how the local player sees the enemies, stores the result in their VisibilityInfo, and notifies the HUD of
// changes. Runs when MoveSendTimer is due. With aim assistance it runs in every frame, because the view follows the
// enemies.
class PlayerVisibilityManager {
 public:
  // The layers of the targets, and of everything that can hide them.
  static constexpr int LAYER_MASK =
      LayersHelper::Mask(LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM, LayersHelper::IGNORE_PHYSICS,
                         LayersHelper::AI_RESERVE_1, LayersHelper::AIM_BLOCKING, LayersHelper::BATTLE_UNIT);

  void Init(IFirstLookBattlePlayer& localPlayer, const IPlayersRelationshipsController& relationships,
            const IBattlePlayersList& players);
  // Checks all enemies. While the player is dead, only updates the distances, measured from the active camera.
  void Update();
  void ForgetAll();  // called at a spawn, because results from the previous life are out of date
  // Sets whether aim assistance has a target.
  void SetAutoTarget(bool value) {
    if (std::exchange(_hasAutoTarget, value) != value) OnAutoAimTargetSetEvent(value);
  }

  engine::Event<BaseThirdLookCombatUnit&> OnPlayerVisibilityStateChangeEvent;
  // A fighter or a dog has come within reach of the player's melee weapon, or left it.
  engine::Event<BaseThirdLookCombatUnit&> OnPlayerIsCloseEvent;
  engine::Event<bool> OnAutoAimTargetSetEvent;

 private:
  bool IsDue() const;
  void CalculateVisibility(BaseThirdLookCombatUnit& target, const engine::Camera& eyes);

  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<const IPlayersRelationshipsController> _playersRelationshipsCtrl;
  engine::Ref<const IBattlePlayersList> _playersList;
  bool _hasAutoTarget = false;
};
