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

// The top bar of the menu (template "Menu/Head"). Shows the player or the window's title, and the player's balances.
class MainMenuHeadV2 : public engine::Component {
 public:
  // The layouts of the bar. Each window selects one of them. `None` hides the bar. For each other layout, the template
  // lists the visible objects.
  ENGINE_NESTED_ENUM(ViewState, int32_t, NotInited = -1, None, Main, MainWithBackBtn, BlackMarket, Chests, Game, Clan,
                     ClanRatings, BattleModes, SquadLobby, Friends, BattleRewards, SeasonsPassesShop, Equipment,
                     FragmentBlueprint, AbilityWindow, GachimuchiWindow);

  // Shows this layout with all current values. Later changes of the balances are animated.
  void Fill(ViewState viewState);
  void PrepareView(ViewState viewState);
  ViewState CurrentState() const { return _currentState; }
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  // To be called when the title of the active window changes.
  void UpdateWindowsTitles();

  // Replaces what the back button and the back key do. Empty: they return to the previous window.
  void SetBackBtnClickHandler(engine::Callback<> handler) { _backBtnClickHandler = std::move(handler); }
  void OnBackBtnClicked();

  struct ViewStateData {
    ViewState viewState = ViewState::Main;
    std::vector<engine::Ref<engine::SceneObject>> objs;
    static void Describe(engine::ClassBuilder<ViewStateData>& is);
  };
  struct Balance {
    void Fill() const;     // shows the current amount
    void Animate() const;  // counts to the current amount

    ShopCost::Currency currency = ShopCost::Currency::VCur;
    engine::Ref<MainMenuHeadItemV2> item;
    engine::Ref<engine::SceneObject> plus;  // hidden if the currency is not sold
    static void Describe(engine::ClassBuilder<Balance>& is);
  };
  // The button of the premium account, with the time left.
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
  void AnimateBalances();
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
  engine::Ref<engine::Image> _cupsSprite;  // has the colour of the player's league
  std::vector<ViewStateData> _viewStatesData;
  VIPView _vipView;

  engine::Callback<> _backBtnClickHandler;
  ViewState _currentState = ViewState::Main;  // the initial layout of the template
};
