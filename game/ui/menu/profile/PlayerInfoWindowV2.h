#pragma once

#include <vector>

#include "engine/ui/List.h"
#include "game/core/types/WeaponType.h"
#include "game/profile/user/UserRating.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/items/FilterTabs.h"

class LeagueBadgeView;
class RankBadgeView;
class AccesLimiterUIHover;
class SmallNotificationViewV2;
class ItemCardView;
class UIHoverControllerV2;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The texts that show a player's statistics. Each is the value on a line from the template "Menu/StatLine".
struct ProfileStats {
  engine::Ref<engine::Text> kills, assists, headshots, headshotPercent, shots, hits, battles, wins, winRate, kd,
      bestScore, maxKills, timeInGame;
  void Fill(const Ratings::UserRatingAdvanced& player) const;
  static void Describe(engine::ClassBuilder<ProfileStats>& is);
};

// Shows a player's name, level, league, card, medal and statistics. On his own profile, the player can change his name,
// card and medal.
class ProfileInfoPanelV2 : public engine::Component {
 public:
  void Fill(const Ratings::UserRatingAdvanced& player);

  void OnChangeMedalsBtnClicked();
  void OnChangeCardBtnClicked();
  void OnChangeNameBtnClicked();
  void OnLevelInfoBtnClicked();
  void OnUserIDClicked();
  void OnRequestConsentInformationUpdateBtnClicked();
  void OnResetConsentInformationUpdateBtnClicked();
  void OnShowMedalsWindowbtnClicked();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ProfileInfoPanelV2>& is);

 private:
  void FillCard(int cardID);
  void FillMedal(int medalID);

  engine::Ref<engine::Text> _nameLabel, _expLabel;
  engine::Ref<engine::LocalisedText> _clanLoc;
  engine::Ref<engine::LocalisedText> _idLabel;
  engine::Ref<engine::Image> _cardItem, _medal_1_Tex, _expSlider;
  engine::Ref<RankBadgeView> _rank;
  engine::Ref<LeagueBadgeView> _league;
  engine::Ref<engine::Text> _tropiesCountLabel;
  ProfileStats _figures;
  engine::Ref<engine::SceneObject> _weaponContainer;
  engine::Ref<ItemCardView> _favoriteWeapon;
  engine::Ref<engine::Text> _favoriteWeaponAccuracy;
  std::vector<engine::Ref<engine::SceneObject>> _ownButtons;
  engine::Ref<engine::SceneObject> _consentButtons;  // only for the local player, if the device has a consent form
  engine::Ref<SmallNotificationViewV2> _cardNotificationsView, _medalsNotificationView;
  int _userID = 0;
};

// The player's statistics with a weapon, including its upgrades.
class ProfileWpnInfoItemViewV2 : public engine::Component {
 public:
  void Fill(const std::vector<Ratings::UserRatingWeapon>& records);
  static void Describe(engine::ClassBuilder<ProfileWpnInfoItemViewV2>& is);

 private:
  engine::Ref<ItemCardView> _weapon;
  engine::Ref<engine::Text> _killsLabel, _headshotsLabel, _hitsLabel, _accyracyLabel;
};

class ProfileWpnFilterButtonV2 : public BaseFilterButtonV2 {
 public:
  WeaponType WpnType() const { return _wpnType; }
  static void Describe(engine::ClassBuilder<ProfileWpnFilterButtonV2>& is);

 private:
  WeaponType _wpnType = WeaponType::NONE;  // NONE: all weapons
};

class ProfileWpnInfoPanelV2 : public engine::Component {
 public:
  void FillWeapons(const std::vector<Ratings::UserRatingWeapon>& weapons);
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ProfileWpnInfoPanelV2>& is);

 private:
  void FillWithFilter(WeaponType type);

  engine::ListOf<ProfileWpnInfoItemViewV2> _scrollViewGrid;
  engine::Ref<BaseFilterPanelV2> _filterPanel;
  std::vector<std::vector<Ratings::UserRatingWeapon>> _groups;  // one per weapon, with the records of its upgrades
};

// The profile of the local player or of another one.
class PlayerInfoWindowV2 : public WindowBaseV2 {
 public:
  static void Open(int userID);
  static inline engine::Event<int> OnClanWanted;  // requests the window of the clan with this id

  void LoadAndFill(int userID);
  void OnAddToFriendsBtnClicked();
  void OnShowLeagueClicked();
  void OnShowClanClicked();
  void OnEnable() override;
  void OnCreate() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<PlayerInfoWindowV2>& is);

 private:
  void OnLoadFailed();  // shows an error, then the previous window
  void FillAddToFriendsBtn();
  bool IsOwn() const;
  void ShowIfOpen(WindowType gate, WindowType window);
  int& UserOfThisStep();

  engine::Ref<ProfileInfoPanelV2> _profileInfoPanel;
  engine::Ref<ProfileWpnInfoPanelV2> _profileWpnInfPanel;
  engine::Ref<engine::SceneObject> _content, _waiting, _addToFriendsBtn, _alreadyInFriends, _requestSent;
  engine::Ref<UIHoverControllerV2> _lockedHover;  // shows the level that a locked window needs
  engine::Ref<AccesLimiterUIHover> _lockedLevel;
  int _lastViewedUserID = 0;  // 0: the local player
  bool _isRequested = false;  // whether `_lastViewedUserID` was set by Open, and is not shown yet
  // The user shown at each depth of the window stack, which can contain this window several times.
  std::vector<int> _usersOfSteps;
  int _clanId = 0;
  engine::Subscriptions _friendsNews;
};
