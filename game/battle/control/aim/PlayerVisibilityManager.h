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

// Measures how the local player sees his enemies, notes it in their VisibilityInfo, and tells the battle's screens what
// changes: on the beat, or in each frame where his aim is helped, which then follows them.
class PlayerVisibilityManager {
 public:
  // What hides a target, and the targets themselves.
  static constexpr int LAYER_MASK =
      LayersHelper::Mask(LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM, LayersHelper::IGNORE_PHYSICS,
                         LayersHelper::AI_RESERVE_1, LayersHelper::AIM_BLOCKING, LayersHelper::BATTLE_UNIT);

  void Init(IFirstLookBattlePlayer& localPlayer, const IPlayersRelationshipsController& relationships,
            const IBattlePlayersList& players);
  // While he is dead, only the distances are measured: from the eye through which he looks.
  void Update();
  void ForgetAll();  // a new life knows nothing of whom the player saw as he fell
  // Whether the aim is being helped onto somebody.
  void SetAutoTarget(bool value) {
    if (std::exchange(_hasAutoTarget, value) != value) OnAutoAimTargetSetEvent(value);
  }

  engine::Event<BaseThirdLookCombatUnit&> OnPlayerVisibilityStateChangeEvent;
  // A fighter or a dog has come within a blade's reach, or left it.
  engine::Event<BaseThirdLookCombatUnit&> OnPlayerIsCloseEvent;
  engine::Event<bool> OnAutoAimTargetSetEvent;

 private:
  static bool IsDue();
  void CalculateVisibility(BaseThirdLookCombatUnit& target, const engine::Camera& eyes);

  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<const IPlayersRelationshipsController> _playersRelationshipsCtrl;
  engine::Ref<const IBattlePlayersList> _playersList;
  bool _hasAutoTarget = false;
};
