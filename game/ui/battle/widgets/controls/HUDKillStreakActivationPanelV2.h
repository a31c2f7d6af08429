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

// The player's two killstreaks: what each costs, how far his score has come, and whether he may call it. It announces
// one that has become ready, and takes the controls away that cannot be used while one is.
class HUDKillStreakActivationPanelV2 : public BaseHUDObjectV2 {
 public:
  // One of them, as it stands now.
  struct Killstreak {
    KillStreakType Type = KillStreakType::None;
    BattleUnitType UnitType = BattleUnitType::None;  // of a turret
    std::string_view SpriteName;
    int Cost = 1;
    float CooldownMSec = 0, CooldownProgress = 1;
    bool IsInCooldown = false;
    bool IsInUsageLimit = false;  // the player's side has as many as it may
    bool IsKeptBack = false;      // the player has another that does not go with it
    bool IsInHand = false;        // a weapon that the player may put away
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

  // An empty slot is not shown, and without any the score is not.
  void FillKillStreaks(const Slots& slots, int score);
  void UpdateKillstreakViewStates(const Slots& slots, int score);  // what changes with time
  // Shows the new score, and announces those whose cost it has just reached.
  void UpdateKillStreaksReadyStates(const Slots& slots, int score, int oldScoreValue);
  void ResetView();
  void GiveControlsBack();

  // --- The player's own. A turret takes the controls until it stands, any other while it lasts.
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
  std::vector<KillStreakType> _takingControls;  // once each, also when one outlives the player
};
