#pragma once

#include <memory>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// This folder contains the windows of clans: search, clan information, the player's own clan, and its management.

class Clan;
namespace engine {
class Button;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A clan in a list, from the template "Menu/ClanRow".
class ClanItemViewV2 : public engine::Component {
 public:
  using OnClicked = engine::Callback<ClanItemViewV2&>;
  // Shows the clan. Without the second callback, there is no button to join.
  void Fill(std::shared_ptr<Clan> clan, OnClicked onItemClicked, OnClicked onSendEnterRequestBtnClicked = {});
  void FillPlaceLabel(int place);

  const Clan& ClanModel() const { return *_clanModel; }
  void SetAlreadySentRequest(bool isSent);

  void OnItemClicked() { _onItemClickedHandler(*this); }
  void OnSendRequestBtnClicked() { _onSendEnterRequestBtnClicked(*this); }
  static void Describe(engine::ClassBuilder<ClanItemViewV2>& is);

 private:
  engine::Ref<engine::Text> _positionLabel, _clanTagLabel, _nameLabel, _trophiesCountLabel, _membersCountLabel;
  engine::Ref<engine::Image> _clanTypeSprite;
  engine::Ref<engine::Button> _sendEnterRequestBtn;
  engine::Ref<engine::LocalisedText> _sendEnterRequestLabel;
  engine::Ref<engine::SceneObject> _checkedSpriteGO;
  std::shared_ptr<Clan> _clanModel;
  OnClicked _onItemClickedHandler, _onSendEnterRequestBtnClicked;
};
