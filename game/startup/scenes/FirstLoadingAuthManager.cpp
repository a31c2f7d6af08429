#include "engine/base/Log.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/Scenes.h"
#include "game/core/SceneNames.h"
#include "game/core/services/NativeController.h"
#include "game/startup/auth/AuthHelperBase.h"

using namespace engine;

// The second scene. While the third scene loads, logs in to the platform's own account service. The start-up continues
// even if that fails, because the login decides which account is used.
class FirstLoadingAuthManager : public Component {
 public:
  void OnStart() override {
    NativeController::UpdateCursorIcon();
    _sceneloading = &Scenes::LoadAsync(SceneNames::FirstLoadingMain);
    AuthHelperBase* const authHelper = AuthHelperBase::CreateForDevice();
    if (!authHelper) return Log::Info("[FLAM] authHelper is null");

    _sceneloading->AllowActivation(false);
    authHelper->OnComplete.Add(this, &FirstLoadingAuthManager::CompletPreLoadScene);
    authHelper->OnError.Add(this, [this](const std::string& text) {
      Log::Error("[AuthLite] {0}", text);
      CompletPreLoadScene();
    });
    authHelper->AuthorizeLite();
  }

  static void Describe(ClassBuilder<FirstLoadingAuthManager>& is);

 private:
  void CompletPreLoadScene() { _sceneloading->AllowActivation(true); }

  Ref<SceneLoad> _sceneloading;
};

ENGINE_DESCRIBE(FirstLoadingAuthManager) {
  is.Base<Component>();
}
