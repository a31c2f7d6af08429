#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "game/startup/steps/BaseLoadManager.h"

class PopupInfoV2;

// Waits for a network. Where the device knows of none, a ping has the last word; while that fails, too, the player
// looks at a popup whose button tries again.
class CheckInternetLoadManagerHelper : public engine::Component {
 public:
  static CheckInternetLoadManagerHelper& Create();  // ends the one before
  static bool HasInstance() { return bool(_existinghelper); }

  void StartCheckInternetCoroutine(engine::Callback<> onAvailableInternetCallback);
  void CleanAndDestroy();

  void OnPause(bool isPaused) override;

 private:
  engine::Routine CheckInternetConnection();
  void InternetAvailable();
  void InternetIsNotAvailable();

  engine::Callback<> _onAvailableInternetCallback;
  engine::RoutineHandle _checkInetCoroutine;
  engine::Ref<PopupInfoV2> _errorPopup;
  static inline engine::Ref<CheckInternetLoadManagerHelper> _existinghelper;
};

class CheckInternetLoadManager : public BaseLoadManager {
 public:
  CheckInternetLoadManager() : BaseLoadManager(LoadManagerType::CheckInternet) {}

 private:
  void Run() override;

  engine::Ref<CheckInternetLoadManagerHelper> _helper = &CheckInternetLoadManagerHelper::Create();
};
