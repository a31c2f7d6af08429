#pragma once

#include "game/ui/battle/world/pointers/HUDPointerControllers.h"

namespace battle {
enum class BombState : uint8_t;
}
namespace engine {
class Text;
}

// Points to a site where the bomb may be planted. Its letter and its ring say how far that has come, in the colour of
// the player's own team.
class BombPlantAreaPointer : public HUDUIPointerToWorldV2 {
 public:
  void Use(char letter);
  void UpdatePointerView(battle::BombState state, bool isLocalUserTeamSwat, float progress);
  static void Describe(engine::ClassBuilder<BombPlantAreaPointer>& is);

 private:
  engine::Color _swatTeamColor{1, 1, 1, 1}, _terrorTeamColor{1, 1, 1, 1};
  engine::Ref<engine::Image> _progressSprite, _pointCapturedBackgroundSprite;
  engine::Ref<engine::Text> _insideTextLabel;
};

class BombPlantAreaPointerController : public HUDPointerControllerBase {
 public:
  void AddPointer(int pointID, const engine::SceneObject& site, float delayInSec);
  void SetActivePointers(bool active);
  void UpdatePointerView(int pointID, battle::BombState state, bool isLocalUserTeamSwat, float progress);
  static void Describe(engine::ClassBuilder<BombPlantAreaPointerController>& is);

 private:
  std::vector<engine::Ref<BombPlantAreaPointer>> _sites;  // by their number
};
