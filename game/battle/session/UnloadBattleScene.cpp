#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"

using namespace engine;

namespace {

// The stop between a battle and the menu.
class UnloadBattleScene : public Component {
 public:
  void OnStart() override {
    Log::Info("<color=red>[UnloadBattleScene] LastBattleLeaveReason={0}</color>",
              LastFinishedBattleDataContainer::LastBattleLeaveReason);
    CustomSceneManager::LoadScene(SceneNames::Menu);
  }
};

[[maybe_unused]] const bool isDefined =
    (Scenes::Define(SceneNames::UnloadBattle,
                    [] { SceneObject::Create("UnloadBattleScene").AddComponent<UnloadBattleScene>(); }),
     true);

}  // namespace
