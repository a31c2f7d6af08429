#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/ShopCost.h"

class MainMenuHeadItemV2;
class UserRankView;

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The bar across the top of the menu: who the player is or where he is, and what he has. Its template is "Menu/Head".
class MainMenuHeadV2 : public engine::Component {
 public:
  // The layouts that windows ask for. None hides the bar; what the others show, the template says.
  ENGINE_NESTED_ENUM(ViewState, int32_t, NotInited = -1, None, Main, MainWithBackBtn, BlackMarket, Chests, Game, Clan,
                     ClanRatings, BattleModes, SquadLobby, Friends, BattleRewards, SeasonsPassesShop, Equipment,
                     FragmentBlueprint, AbilityWindow, GachimuchiWindow);

  // Shows this layout, and every value at once. From then on the amounts count to each change.
  void Fill(ViewState viewState);
  void PrepareView(ViewState viewState);
  ViewState CurrentState() const { return _currentState; }
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  // For a window whose title has changed.
  void UpdateWindowsTitles();

  // For a window with a way back of its own, which the back key takes too. None: one window back.
  void SetBackBtnClickHandler(engine::Callback<> handler) { _backBtnClickHandler = std::move(handler); }
  void OnBackBtnClicked();

  struct ViewStateData {
    ViewState viewState = ViewState::Main;
    std::vector<engine::Ref<engine::SceneObject>> objs;
    static void Describe(engine::ClassBuilder<ViewStateData>& is);
  };
  struct Balance {
    ShopCost::Currency currency = ShopCost::Currency::VCur;
    engine::Ref<MainMenuHeadItemV2> item;
    static void Describe(engine::ClassBuilder<Balance>& is);
  };
  // Premium, and the time that is left of it.
  struct VIPView {
    void UpdateTimer(float leftTimeInSec) const;

    engine::Ref<engine::SceneObject> mainGO, activeBtnGo, inactiveBtnGo;
    engine::Ref<engine::Text> timerLabel;
    static void Describe(engine::ClassBuilder<VIPView>& is);
  };

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<MainMenuHeadV2>& is);

 private:
  void FillPlayer();
  void FillClan();
  void CountAmounts();
  void ShowLeague();
  engine::Routine FollowPremium();

  void OnHomeBtnClicked();
  void OnPlusButtonClicked(ShopCost::Currency currency);
  void OnShopButtonClicked();
  void OnVIPBtnClicked();
  void OnSettingsBtnClicked();
  void OnInfoBtnClicked();

  engine::Ref<engine::Text> _currentWinNameLabel, _playerNameLabel, _clanTropiesLabel;
  engine::Ref<engine::LocalisedText> _clanOnlineLocLabelParams;
  engine::Ref<UserRankView> _userRankView;
  std::vector<Balance> _balances;
  engine::Ref<MainMenuHeadItemV2> _cupsCountItem;
  engine::Ref<engine::Image> _cupsSprite;  // in the colour of the player's league
  std::vector<ViewStateData> _viewStatesData;
  VIPView _vipView;

  engine::Callback<> _backBtnClickHandler;
  ViewState _currentState = ViewState::Main;  // the template stands in this one
};
