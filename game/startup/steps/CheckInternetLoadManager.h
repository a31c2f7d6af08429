#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "game/startup/steps/BaseLoadManager.h"

class PopupInfoV2;

// Waits for a network connection. If the device reports none, tries a ping. If that fails, too, shows a popup with a
// button to try again.
class CheckInternetLoadManagerHelper : public engine::Component {
 public:
  static CheckInternetLoadManagerHelper& Create();  // replaces the previous instance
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
