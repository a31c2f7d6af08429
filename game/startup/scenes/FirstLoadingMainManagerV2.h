#pragma once

#include <string_view>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// This folder has the three scenes before the menu: terms and picture quality, the platform's sign-in, and the one with
// the bar.

namespace engine {
class LocalisedText;
class Image;
class Text;
}  // namespace engine

// The third scene: it shows how far the load steps have come, and opens the menu after the last, or
// the training. A partial restart begins here.
//
// When the steps stand still, or fail again after a restart, the player reads why, in the tip's place, and may try
// again.
class FirstLoadingMainManagerV2 : public engine::Component {
 public:
  // After so many failed start-ups in a row, the next one waits for the player.
  static constexpr int kFailuresToTell = 2;
  // Whether a newcomer is asked if he wants the training. He is asked again at each start until he has had it.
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
  void ShowTrouble(std::string_view term, std::string_view details);
  void ShowTip();

  engine::Ref<engine::Image> _progressBar;  // may be absent
  engine::Ref<engine::Text> _progressPercent;
  engine::Ref<engine::LocalisedText> _versionTextParamManager;
  engine::Ref<engine::Text> _userIdLabel;  // may be absent
  engine::Ref<engine::SceneObject> _tip, _trouble;
  engine::Ref<engine::LocalisedText> _tipText, _troubleText;
  engine::Ref<engine::Text> _troubleDetails;

  float _secondsWithoutProgress = 0;
};
