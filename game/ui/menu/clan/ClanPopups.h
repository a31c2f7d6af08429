/*
 * Lets the player create a clan and change its name, tag, description, logo or level, with one
 * popup for each task. The popups start listening for the loss of the clan in `OnCreate`. Those
 * for the logo and the upgrade fill themselves in `OnEnable`, the others in `OnCreate`.
 * `ClanCreatePopupV2` derives from the name and tag popup and replaces only its price, request and
 * ending.
 */
#pragma once

#include "engine/ui/List.h"
#include "game/social/clans/ClanUtils.h"
#include "game/ui/menu/shop/SellingPopup.h"

class BigPriceViewV2;
class Clan;
struct ClanLogo;
struct ShopCost;
namespace engine {
class Button;
class Image;
class InputField;
class LocalisedText;
}  // namespace engine

// Closes the popup when the player is no longer in a clan. Call it in OnCreate.
void CloseWithClan(PopupInfoV2& popup);

// Changes the name and tag of the player's clan. An error is shown below its field until the text changes.
class ClanChangeNameTagPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ClanChangeNameTagPopup;
  // The result passed to `Destroy` after a successful change. The close button passes none, so a
  // destroy listener can tell the two apart.
  static constexpr const char* NAME_OR_TAG_HAS_BEEN_CHANGED = "NAME_OR_TAG_HAS_BEEN_CHANGED";

  void OnBuyBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ClanChangeNameTagPopupV2>& is);

 protected:
  // Returns a reference, so an override must return a value that outlives the call, such as one in
  // `Configuration`.
  virtual const std::optional<ShopCost>& Cost() const;
  // Returns OK if the request is on its way, and the result then comes through `done`. For any
  // other returned state, `done` must not be called as well.
  virtual ClanRequestState Send(const std::string& name, const std::string& tag,
                                engine::Callback<ClanRequestState> done) const;
  // Runs only after an OK result. An override has to close the popup itself.
  virtual void OnDone() { Destroy(NAME_OR_TAG_HAS_BEEN_CHANGED); }
  engine::Ref<engine::InputField> _nameInput, _tagInput;

 private:
  void ShowErrors(ClanRequestState state);

  engine::Ref<engine::LocalisedText> _nameError, _tagError;
  engine::Ref<BigPriceViewV2> _buyBtnView;
};

// Creates a clan.
class ClanCreatePopupV2 : public ClanChangeNameTagPopupV2 {
 public:
  // Hides the base's `kType`. Without it, this class would carry the type of the name and tag
  // popup.
  static constexpr PopupType kType = PopupType::ClanCreatePopup;
  static void Describe(engine::ClassBuilder<ClanCreatePopupV2>& is);

 protected:
  const std::optional<ShopCost>& Cost() const override;
  ClanRequestState Send(const std::string& name, const std::string& tag,
                        engine::Callback<ClanRequestState> done) const override;
  void OnDone() override;
};

// Buys a higher maximum number of members.
class ClanUpgradePopupV2 : public SellingPopup {
 public:
  static constexpr PopupType kType = PopupType::ClanUpgradePopup;

  void OnBuyBtnClicked();
  // The listener is added here because `OnEnable` may run more than once.
  void OnCreate() override { CloseWithClan(*this); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ClanUpgradePopupV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _nextLevel, _neededMembers;
  engine::Ref<BigPriceViewV2> _buyBtnView;
  int _clanLevel = 0;  // the clan's level for which the popup shows the price
};

// A logo in the list.
class ClanLogoItemView : public engine::Component {
 public:
  // Must be called before the item can be clicked, since it sets the callback that `OnItemClicked`
  // uses.
  void Fill(const ClanLogo& logo, const Clan& clan, engine::Callback<int> onChosen);
  int Logo() const { return _logo; }
  // Reports locked logos too, so the receiver has to check the level.
  void OnItemClicked() { _onChosen(_logo); }
  static void Describe(engine::ClassBuilder<ClanLogoItemView>& is);

 private:
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::LocalisedText> _neededLevel;
  engine::Ref<engine::SceneObject> _selected, _locked;
  engine::Callback<int> _onChosen;
  int _logo = 0;
};

// Shows the list of logos, open and locked. A click on an open one sends the change at once, with
// no separate save button.
class ChangeClanLogoPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ChangeClanLogoPopup;

  void OnCloseBtnClicked() override { Destroy(); }
  void OnCreate() override { CloseWithClan(*this); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ChangeClanLogoPopupV2>& is);

 private:
  void Choose(int logo);

  engine::ListOf<ClanLogoItemView> _logos;
};

// Changes the description of the player's clan.
class ClanChangeDescriptionPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ClanChangeDescriptionPopup;
  // The result passed to `Destroy` once the server has accepted the text, for listeners that need
  // to refresh.
  static constexpr const char* DESC_HAS_BEEN_CHANGED = "DESC_HAS_BEEN_CHANGED";

  void OnChangeDescBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ClanChangeDescriptionPopupV2>& is);

 private:
  // Also enables the save button again, so the player can correct the text and resend it.
  void ShowError(ClanRequestState state);

  engine::Ref<engine::InputField> _input;
  engine::Ref<engine::Button> _saveDescBtn;
  engine::Ref<engine::LocalisedText> _error;
};
