#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the temporary messages of the HUD: toasts, medals, banners and countdowns.

class IGameMode;
namespace engine {
class CanvasGroup;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Shows one short message with an icon, which fades in and out. A new message replaces the current one. Messages are
// ignored while the panel is inactive.
class HUDToastMessagePanelV2 : public BaseHUDObjectV2 {
 public:
  ENGINE_NESTED_ENUM(MessageType, int32_t, None, RadarIsReady, AntiRadarIsReady, RocketLauncherIsReady,
                     HandGunShieldIsReady, EnemyIsUsingRadar, EnemyIsUsingAntiRadar, TeammateIsUsingRadar,
                     TeammateIsUsingAntiRadar, TurretIsReady, BombHasBeenPickedUp, BombHasBeenPlanted,
                     JuggernautIsReady, FlamerIsReady, MGPlaneIsReady, MGPlaneIsUsedByTeammate, MGPlaneIsUsedByEnemy,
                     PlaneBombingLineIsReady, PlaneBombingLineIsUsedByTeammate, PlaneBombingLineIsUsedByEnemy,
                     RocketArtilleryIsReady, RocketArtilleryIsUsedByTeammate, RocketArtilleryIsUsedByEnemy, DogIsReady,
                     RadioCarIsReady, TurretMovableIsReady, KillstreakIsReady);

  struct MessageData {
    MessageType MsgType = MessageType::None;
    std::string IconSpriteName, LocTerm;
    std::string BackgroundSpriteName;  // empty: none
    engine::Color MsgTextColor{0, 0, 0, 1}, IconColor, BackgroundColor = engine::Color::FromBytes(0xF3, 0xCC, 0x33);
    static void Describe(engine::ClassBuilder<MessageData>& is);
  };

  void Init(IGameMode& gameMode);
  float Duration() const { return _alphaDuration; }  // seconds

  void Show(MessageType msgType, std::string_view iconSpriteNameToOverride = {});
  void Hide();
  // Announces a killstreak that is ready. Types without a message of their own get a general one with the killstreak's
  // name. `iconSpriteNameToOverride` is the icon of this general message and of the message for rocket launchers; other
  // types ignore it. The name is the term "Killstreaks/<iconSpriteNameToOverride>_name".
  void ShowKillStreakReadyMsg(KillStreakType ksT, std::string_view iconSpriteNameToOverride,
                              BattleUnitType battleUnitType);
  void HideKillStreakReadyMsg(KillStreakType ksT);  // ignored if another message is shown
  void ShowKillStreakUsageMsg(KillStreakType ksT, bool usedByTeammate);
  void ShowBombPickedUpMsg() { Show(MessageType::BombHasBeenPickedUp); }
  void ShowBombHasBeenPlantedMsg();

  // Adds a second line until the next message.
  void ShowAdditionalMsg(std::string_view text);
  void HideAdditionalMsg() { _additionalMsgPanel->SetActive(false); }

  void OnEnable() override { Hide(); }
  static void Describe(engine::ClassBuilder<HUDToastMessagePanelV2>& is);

 private:
  engine::Routine Fade();

  engine::Ref<engine::CanvasGroup> _container;
  engine::Ref<engine::LocalisedText> _msgLocLabel;
  engine::Ref<engine::Image> _icon, _backgroundSprite;
  engine::Ref<engine::SceneObject> _additionalMsgPanel;
  engine::Ref<engine::Text> _additionalMsgLabel;
  std::vector<MessageData> _msgData;
  float _alphaDuration = 2;
  KillStreakType _readyKillstreak{};  // the killstreak that the current message announces

  engine::Ref<IGameMode> _gameMode;
  engine::RoutineHandle _fade;
};
