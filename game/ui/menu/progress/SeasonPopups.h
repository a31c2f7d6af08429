#pragma once

#include "engine/ui/List.h"
#include "game/progression/tracks/SeasonsManager.h"
#include "game/uikit/PopupInfoV2.h"

class ItemCardView;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

class GroupedSeasonPass;

// Explains the season and its pass.
class SeasonsAboutPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SeasonsAboutPopup;

  void Fill(const GroupedSeasonPass& pass);
  void OnBuyBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<SeasonsAboutPopup>& is);

 private:
  engine::Ref<engine::Image> _seasonTex;
  engine::Ref<engine::LocalisedText> _about;
  engine::Ref<engine::SceneObject> _premiumInfoPanel;
};

// Announces a new rank of the season pass.
class SeasonLevelUpPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SeasonLevelUpPopup;

  void OnReviewBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<SeasonLevelUpPopupV2>& is);

 private:
  engine::Ref<engine::Image> _seasonTex;
  engine::Ref<engine::LocalisedText> _seasonNameLoc, _rank;
};

// Shows a free reward that the player has claimed, and all rewards that he would have by now with the paid pass.
class SeasonPassRewardPromoPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SeasonPassRewardPromoPopup;

  void Fill(const Reward& reward, const SeasonData& legendary);
  void OnContinueBtnClicked() { Destroy(); }
  void OnBuyPremiumPassBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<SeasonPassRewardPromoPopup>& is);

  // Merges equal rewards by adding their counts.
  static std::vector<Reward> GetGroupRewards(const std::vector<Reward>& rewards);

 private:
  engine::Ref<ItemCardView> _reward;
  engine::ListOf<ItemCardView> _vipRewards;
  engine::Ref<engine::SceneObject> _buyPremiumPassBtnGo, _premiumPanel;
};
