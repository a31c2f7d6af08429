#include "engine/describe/ClassInfo.h"
#include "engine/device/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

// Displays the game's name in the Text of its object.
class GameTitle : public Component {
 public:
  void OnEnable() override { GetComponent<Text>()->SetText(App::Name()); }
  static void Describe(ClassBuilder<GameTitle>& is);
};

ENGINE_DESCRIBE(GameTitle) {
  is.Base<Component>();
}
