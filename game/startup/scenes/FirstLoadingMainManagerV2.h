#pragma once

#include <string_view>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// This folder has the three scenes before the menu: terms of use and graphics quality, the platform's login, and the
// loading screen.

namespace engine {
class LocalisedText;
class Image;
class Text;
}  // namespace engine

// The third scene. Shows the progress of the load steps, then opens the menu or the tutorial. A partial restart begins
// here.
//
// If the steps make no progress, or fail again after a restart, the screen shows the reason instead of a tip, and the
// player can try again.
class FirstLoadingMainManagerV2 : public engine::Component {
 public:
  // After this number of failed start-ups in a row, the next one shows the error and waits until the player tries
  // again.
  static constexpr int kFailuresBeforeError = 2;
  // Whether new players are asked if they want to play the tutorial. They are asked at each start until they have
  // completed it.
  static inline bool OffersTutorial = true;

  void OnTryAgainBtnClicked();

  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<FirstLoadingMainManagerV2>& is);

 private:
  void Load();
  void OnProgressChanged(float progress);
  void LoadManagersComplete();
  engine::Routine OfferTutorial();
  void ShowError(std::string_view term, std::string_view details);
  void ShowTip();

  engine::Ref<engine::Image> _progressBar;  // can be null
  engine::Ref<engine::Text> _progressPercent;
  engine::Ref<engine::LocalisedText> _versionTextParamManager;
  engine::Ref<engine::Text> _userIdLabel;  // can be null
  engine::Ref<engine::SceneObject> _tip, _trouble;
  engine::Ref<engine::LocalisedText> _tipText, _troubleText;
  engine::Ref<engine::Text> _troubleDetails;

  float _secondsWithoutProgress = 0;
};
