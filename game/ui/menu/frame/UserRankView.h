#pragma once

#include "engine/scene/SceneObject.h"

class SmallNotificationViewV2;

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Shows a player's level, rank and progress towards the next level.
class UserRankView : public engine::Component {
 public:
  void FillLocalUser();  // also shows the player's card and premium, and the number of new cards and medals
  void FillPremium();
  void FillLevelInfo(int level);
  void FillExp(int exp, int minExp, int maxExp);
  // Shows the progress from `level` to the next one on a bar and a label of another screen.
  static void ShowExp(engine::Image& bar, engine::Text& label, int level, int exp, int minExp, int maxExp);

  void OnEnable() override { FillLocalUser(); }
  static void Describe(engine::ClassBuilder<UserRankView>& is);

 private:
  engine::Ref<engine::Image> _rankIcon, _card, _expBar;
  engine::Ref<engine::LocalisedText> _userLvlLocParams;
  engine::Ref<engine::Text> _expLabel;
  engine::Ref<engine::SceneObject> _premiumStarGo;
  engine::Ref<SmallNotificationViewV2> _profileNotifications;
};
