#pragma once

#include <optional>

#include "engine/ui/List.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class BankPack;
class BigPriceViewV2;
class StepTileView;
class TrackScroll;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A rank of a season pass with two rewards. The upper one is only for players who have bought the pass, the lower one
// is free.
class SeasonPassStepViewV2 : public engine::Component {
 public:
  void Fill(const GroupedSeasonPass& pass, int rank, const engine::Callback<const SeasonData&, int>& onClicked);
  static void Describe(engine::ClassBuilder<SeasonPassStepViewV2>& is);

 private:
  engine::Ref<StepTileView> _legendary, _common;
  engine::Ref<engine::Text> _rankCountLabel;
  engine::Ref<engine::Text> _legendaryId, _commonId;  // the numbers of the two rewards, for testers
  engine::Ref<engine::Image> _progress;
};

// The current season pass with the rewards of all ranks.
class SeasonPassWindowV2 : public WindowBaseV2 {
 public:
  static bool Open();  // returns false if no season is running

  void Preload() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SeasonPassWindowV2>& is);

 private:
  void Fill();
  void FillRankPanel(const GroupedSeasonPass& pass);
  void FillPictures(const GroupedSeasonPass& pass);
  engine::Routine ShowTimeLeft();
  void OnSeasonItemClicked(const SeasonData& season, int step);
  void OnBuyBtnClicked();
  void OnBuyScurBtnClicked();
  void OnAboutBtnClicked();
  void OnExchangeMoneyBtnClicked();

  engine::Ref<engine::LocalisedText> _seasonNameLocLabel, _daysLeftLocLabel, _userRankLabel;
  engine::Ref<engine::Text> _userPoints;
  engine::Ref<engine::Image> _pointsScollBar, _cardTex, _medalTex;
  engine::ListOf<SeasonPassStepViewV2> _grid;
  engine::Ref<TrackScroll> _scroll;
  engine::Ref<engine::SceneObject> _legendaryPanel, _buySCur;
  engine::Ref<BigPriceViewV2> _buyLegendaryBtn, _rankUpPrice;
  int _exchangeCount = 0;  // packs of season points needed for the next rank; 0: not for sale
  int _shownSeason = 0;    // id of the displayed free rewards (SeasonData); 0: no season is running
};

// A season pass in the shop, with its price and the rewards that only buyers get.
class SeasonPassesShopScrollViewItemV2 : public engine::Component {
 public:
  void Fill(const GroupedSeasonPass& pass);
  void OnBuyBtnClicked();
  static void Describe(engine::ClassBuilder<SeasonPassesShopScrollViewItemV2>& is);

 private:
  const BankPack* StoreProduct() const;

  engine::Ref<engine::LocalisedText> _infoTitleLocLabel, _infoDescLocLabel, _infoItemsListLocLabel,
      _infoMainItemsListLocLabel;
  engine::Ref<engine::Image> _tex;
  engine::Ref<BigPriceViewV2> _price;
  engine::Ref<engine::SceneObject> _owned;
  engine::ListOf<StepTileView> _rewards;
  std::optional<GroupedSeasonPass> _pass;
};

class SeasonPassesShopWindowV2 : public WindowBaseV2 {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<SeasonPassesShopWindowV2>& is);

 private:
  engine::ListOf<SeasonPassesShopScrollViewItemV2> _grid;
};

// The current season in the lobby: the player's rank, and a mark for unclaimed rewards.
class LobbySeasonPassPanel : public engine::Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnClicked() { SeasonPassWindowV2::Open(); }
  static void Describe(engine::ClassBuilder<LobbySeasonPassPanel>& is);

 private:
  void Fill();
  engine::Routine JoinSeasons();

  engine::Ref<engine::SceneObject> _panel, _badge;
  engine::Ref<engine::LocalisedText> _name, _rank;
  engine::Ref<engine::Image> _progress;
};
