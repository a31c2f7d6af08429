#pragma once

#include <array>
#include <optional>
#include <vector>

#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class HUDPartVisibilityCtrlV2;
class HUDToastMessagePanelV2;
class IBattlePlayer;
class KeyCap;
namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// The player's two killstreaks with their costs, the progress of his score, and their state. Also announces killstreaks
// that become ready, and hides controls that cannot be used during a killstreak.
class HUDKillStreakActivationPanelV2 : public BaseHUDObjectV2 {
 public:
  // The current state of one killstreak.
  struct Killstreak {
    KillStreakType Type = KillStreakType::None;
    BattleUnitType UnitType = BattleUnitType::None;  // only for turrets
    std::string_view SpriteName;
    int Cost = 1;
    float CooldownMSec = 0, CooldownProgress = 1;
    bool IsInCooldown = false;
    bool IsInUsageLimit = false;      // the team has reached its limit for this type
    bool IsBlockedByAnother = false;  // blocked by another active killstreak of the player
    bool IsInHand = false;            // the player holds the killstreak's weapon, and can put it away
  };
  using Slots = std::array<std::optional<Killstreak>, 2>;

  struct ViewData {
    void Fill(const std::optional<Killstreak>& ks, int score);
    void UpdateStateView(const Killstreak& ks, int score);
    static void Describe(engine::ClassBuilder<ViewData>& is);

    engine::Ref<engine::SceneObject> MainPanelGO, CooldownPanel, IsBusyByUsageCountTextPanel;
    engine::Ref<engine::CanvasGroup> NotEmptyMainWidget;
    engine::Ref<engine::Image> Tex, BorderSprite, ProgressBarSprite;
    engine::Ref<engine::Text> NeededPointsLabel, CooldownTimeLabel;
    engine::Ref<KeyCap> Cap;
    std::string CallAction, PutAwayAction;
    engine::Color ReadyTint = engine::Color::FromBytes(255, 235, 4), NotReadyTint{0.5f, 0.5f, 0.5f, 1};
    engine::Color PaidBorderColor{0, 1, 0, 1}, BorderColor;

   private:
    bool _isInHand = false;
  };
  struct HUDItemsToDisable {
    KillStreakType Type = KillStreakType::None;
    std::vector<engine::Ref<HUDPartVisibilityCtrlV2>> Objs;
    static void Describe(engine::ClassBuilder<HUDItemsToDisable>& is);
  };

  static bool IsKillStreakReady(const Killstreak& ks, int score) {
    return !ks.IsInUsageLimit && !ks.IsInCooldown && score >= ks.Cost;
  }

  // Hides empty slots, and the score if both are empty.
  void FillKillStreaks(const Slots& slots, int score);
  void UpdateKillstreakViewStates(const Slots& slots, int score);  // called in each frame
  // Shows the new score, and announces the killstreaks that the player can afford now, but could not with the old one.
  void UpdateKillStreaksReadyStates(const Slots& slots, int score, int oldScoreValue);
  void ResetView();
  void RestoreHiddenControls();

  // --- Events of the player's own killstreaks. They hide controls: a turret or wall until it is placed, others while
  // they are active.
  void OnKillStreakHasBeenLaunched(IBattlePlayer& localPlayer, KillStreakType type);
  void OnKillStreakLaunchingHasBeenInterrupted(KillStreakType type);
  void OnKillStreakHasBeenActivated(const IBattlePlayer& localPlayer, KillStreakType type);
  void OnKillStreakHasBeenFinished(const IBattlePlayer& localPlayer, KillStreakType type);

  engine::SceneObject& KS_1_GO() const { return *_ks_1_view.MainPanelGO; }
  engine::SceneObject& KS_2_GO() const { return *_ks_2_view.MainPanelGO; }

  static void Describe(engine::ClassBuilder<HUDKillStreakActivationPanelV2>& is);

 private:
  void HideHUDItems(KillStreakType type);
  void RestoreHUDItems(KillStreakType type);

  engine::Ref<engine::Text> _currentPointsCountLabel;
  ViewData _ks_1_view, _ks_2_view;
  engine::Ref<HUDToastMessagePanelV2> _toastMsgPanelView;
  std::vector<HUDItemsToDisable> _hudItemsToDisable;
  std::vector<KillStreakType> _killstreaksHidingControls;  // the killstreaks that hide controls now, each at most once
};
