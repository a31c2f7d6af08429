#include "engine/base/Log.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/Scenes.h"
#include "game/core/SceneNames.h"
#include "game/core/services/NativeController.h"
#include "game/startup/auth/AuthHelperBase.h"

using namespace engine;

// The second scene: while the third one loads, the player is signed in with the platform's own accounts. Whether that
// works or not, the start-up goes on; the login decides which account is played.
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
