/*
 * Shows toasts whose icon, colours and text come from a table of message data, looked up by
 * message type. The specialised methods choose a message type, often by way of a table of
 * killstreaks, and pass it to Show, which fills the widgets and restarts the fade routine. Show
 * also clears the second line and the remembered killstreak, so callers set these after it.
 * Unknown types are reported to the analytics instead of being shown.
 */
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/types/GameModes.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

using Toasts = HUDToastMessagePanelV2;

namespace {

// The messages of one killstreak type. None in the usage fields means that its use is not
// announced.
struct KillstreakToasts {
  KillStreakType type;
  Toasts::MessageType ready, usedByTeammate = Toasts::MessageType::None, usedByEnemy = Toasts::MessageType::None;
};

KillstreakToasts ToastsOf(KillStreakType type) {
  using enum KillStreakType;
  using M = Toasts::MessageType;
  constexpr KillstreakToasts kAll[] = {
      {RocketLauncher, M::RocketLauncherIsReady},
      {Radar, M::RadarIsReady, M::TeammateIsUsingRadar, M::EnemyIsUsingRadar},
      {AntiRadar, M::AntiRadarIsReady, M::TeammateIsUsingAntiRadar, M::EnemyIsUsingAntiRadar},
      {Turret, M::TurretIsReady},
      {RCBombCar, M::RadioCarIsReady},
      {Shield, M::HandGunShieldIsReady},
      {Juggernaut, M::JuggernautIsReady},
      {Flamer, M::FlamerIsReady},
      {Dog, M::DogIsReady},
      {MGPlane, M::MGPlaneIsReady, M::MGPlaneIsUsedByTeammate, M::MGPlaneIsUsedByEnemy},
      {PlaneBombingLine, M::PlaneBombingLineIsReady, M::PlaneBombingLineIsUsedByTeammate,
       M::PlaneBombingLineIsUsedByEnemy},
      {RocketArtillery, M::RocketArtilleryIsReady, M::RocketArtilleryIsUsedByTeammate, M::RocketArtilleryIsUsedByEnemy},
  };
  const auto found = std::ranges::find(kAll, type, &KillstreakToasts::type);
  // A type that is not in the table gets the general ready message and, by the defaults, no usage
  // messages.
  return found != std::end(kAll) ? *found : KillstreakToasts{type, M::KillstreakIsReady};
}

}  // namespace

ENGINE_DESCRIBE(Toasts::MessageData) {
  is.Fields<&Toasts::MessageData::MsgType, &Toasts::MessageData::IconSpriteName, &Toasts::MessageData::LocTerm,
            &Toasts::MessageData::BackgroundSpriteName, &Toasts::MessageData::MsgTextColor,
            &Toasts::MessageData::IconColor, &Toasts::MessageData::BackgroundColor>();
}
ENGINE_DESCRIBE(HUDToastMessagePanelV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDToastMessagePanelV2::_container, &HUDToastMessagePanelV2::_msgLocLabel, &HUDToastMessagePanelV2::_icon,
            &HUDToastMessagePanelV2::_backgroundSprite, &HUDToastMessagePanelV2::_additionalMsgPanel,
            &HUDToastMessagePanelV2::_additionalMsgLabel, &HUDToastMessagePanelV2::_msgData,
            &HUDToastMessagePanelV2::_alphaDuration>();
}

// The mode is only needed for the seconds until the explosion. Before Init, the bomb message
// appears without its second line.
void Toasts::Init(IGameMode& gameMode) {
  _gameMode = &gameMode;
}

void Toasts::Show(MessageType msgType, std::string_view iconSpriteNameToOverride) {
  if (!Owner().IsActive()) return;
  HideAdditionalMsg();
  // From here on the toast no longer counts as a ready message, so a late HideKillStreakReadyMsg
  // cannot hide an unrelated one.
  _readyKillstreak = KillStreakType::None;
  const auto data = std::ranges::find(_msgData, msgType, &MessageData::MsgType);
  // A missing entry leaves the icon, the text and the fade of the current toast as they are.
  if (data == _msgData.end()) {
    return ExceptionAnalytic::Instance().AddException(
        "[HUDToastMessagePanel.Show(...)] Exception! Cant find MsgData! msgType={0}", msgType);
  }
  _icon->SetSprite(
      SpriteAtlasCache::Sign(iconSpriteNameToOverride.empty() ? data->IconSpriteName : iconSpriteNameToOverride));
  _icon->SetColor(data->IconColor);
  _backgroundSprite->SetEnabled(!data->BackgroundSpriteName.empty());
  if (_backgroundSprite->IsEnabled()) _backgroundSprite->SetSprite(SpriteAtlasCache::Sign(data->BackgroundSpriteName));
  _backgroundSprite->SetColor(data->BackgroundColor);
  _msgLocLabel->SetTerm(data->LocTerm);
  _msgLocLabel->GetComponent<Text>()->SetColor(data->MsgTextColor);
  // An old fade that kept running would compete for the alpha, and would hide the new message at
  // its own end.
  _fade.Stop();
  _fade = StartRoutine(Fade());
}

Routine Toasts::Fade() {
  constexpr float kFadeFraction = 0.15f;  // the fraction of the duration for fading in, and also for fading out
  _container->Owner().SetActive(true);
  // The time is a fraction of the duration. With 2 seconds, the alpha is 0.5 after 0.15 s (0.075 /
  // 0.15), stays at 1 from 0.3 s to 1.7 s, and then falls in the same way.
  for (float time = 0; time < 1; time += Time::Delta() / _alphaDuration) {
    _container->SetAlpha(Clamp01(std::min(time, 1 - time) / kFadeFraction));
    co_await NextFrame();
  }
  _container->Owner().SetActive(false);
}

void Toasts::Hide() {
  // A stopped fade does not reach its last line, so the container is deactivated here.
  _fade.Stop();
  _container->Owner().SetActive(false);
}

void Toasts::ShowKillStreakReadyMsg(KillStreakType ksT, std::string_view iconSpriteNameToOverride,
                                    BattleUnitType battleUnitType) {
  const MessageType message = ToastsOf(ksT).ready;
  // The movable turret is not a killstreak type of its own. It is told apart by the unit type and
  // replaces the usual turret message.
  const bool isMovable = ksT == KillStreakType::Turret && battleUnitType == BattleUnitType::TurretMovable;
  const bool showsGivenSign = ksT == KillStreakType::RocketLauncher || message == MessageType::KillstreakIsReady;
  Show(isMovable ? MessageType::TurretMovableIsReady : message,
       showsGivenSign ? iconSpriteNameToOverride : std::string_view());
  // Must come after Show, which resets this field.
  _readyKillstreak = ksT;
  if (message != MessageType::KillstreakIsReady) return;
  // The general text has a placeholder for the name, which is filled once Show has set the term.
  _msgLocLabel->SetParameter("NAME", Localisation::Translate(Format("Killstreaks/{0}_name", iconSpriteNameToOverride)));
}

void Toasts::HideKillStreakReadyMsg(KillStreakType ksT) {
  if (_readyKillstreak == ksT) Hide();
}

void Toasts::ShowKillStreakUsageMsg(KillStreakType ksT, bool usedByTeammate) {
  const MessageType message = usedByTeammate ? ToastsOf(ksT).usedByTeammate : ToastsOf(ksT).usedByEnemy;
  // Types such as Turret or Dog have no usage message. They are reported, and the current toast
  // stays.
  if (message != MessageType::None) return Show(message);
  ExceptionAnalytic::Instance().AddException(
      "[HUDKillStreakMessagePanel.ShowKillstreakUsageMsg(...)] Exception! Unknown killstreak type! ksT={0}, "
      "usedByTeammate={1}",
      ksT, usedByTeammate);
}

void Toasts::ShowBombHasBeenPlantedMsg() {
  Show(MessageType::BombHasBeenPlanted);
  // The planted message itself appears in any mode, but the seconds are added only where the mode
  // has a bomb.
  if (!_gameMode || !GameModeFacts::Of(_gameMode->Type()).hasBomb) return;
  // Has to follow Show, which hides the second line. The seconds are inserted once as plain text
  // and do not count down while the toast is visible.
  ShowAdditionalMsg(Localisation::Translate("Battlescreens/leftSecondsToExplosion",
                                            {{"SEC", ToText(_gameMode->SecondsToCurrentStateFinishing())}}));
}

void Toasts::ShowAdditionalMsg(std::string_view text) {
  _additionalMsgPanel->SetActive(true);
  _additionalMsgLabel->SetText(text);
}
