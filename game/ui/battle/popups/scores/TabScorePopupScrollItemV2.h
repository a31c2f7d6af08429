#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

struct ScorePlayer;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// One player in the score table (template "Battle/Popups/ScoreRow"). Rows are reused for other players.
class TabScorePopupScrollItemV2 : public engine::Component {
 public:
  void Fill(const ScorePlayer& scorePlayer);
  const ScorePlayer* PlayerData() const;

  void OnAddToFriendBtnClicked();
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<TabScorePopupScrollItemV2>& is);

 private:
  bool IsOwn() const;
  std::string NameToShow() const;
  void SetLabelsColor();
  void UpdateFriendButtonView();

  engine::Ref<engine::Text> _positionLabel, _nameLabel, _pointsLabel, _killsLabel, _assistLabel, _deathsLabel;
  engine::Color _normalTextColor, _ownerNameTextColor{0, 0, 0, 1}, _deadTextColor{0.5f, 0.5f, 0.5f, 1};
  engine::Ref<engine::Button> _addFriendBtn;
  // Shown for a pending friend request, and for a friend.
  engine::Ref<engine::SceneObject> _iconFriendBtnGO, _alreadyFriendIconGO;
  engine::Ref<engine::SceneObject> _iconDead, _frameOwner;
  engine::Ref<engine::Image> _cardTex;
  engine::Ref<const ScorePlayer> _playerData;
};

// Also shows the player's current weapon in a gun game.
class GGTabScorePopupScrollItemV2 : public TabScorePopupScrollItemV2 {
 public:
  void FillStage(int weaponID);
  static void Describe(engine::ClassBuilder<GGTabScorePopupScrollItemV2>& is);

 private:
  engine::Ref<engine::Image> _stageSprite;
};

// Shows the outline of this weapon. Leaves the image unchanged if the weapon is not in the catalogue.
void ShowWeaponOutline(engine::Image& image, int weaponID);
