#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "game/core/LocalAccount.h"
#include "game/core/types/ShopCost.h"
#include "game/records/JsonLocalUser.h"
#include "game/records/Permission.h"

// This folder is the player's account: his profile, inventory, statistics and rating, and the signed way of changing
// them.

class LocalMedalSlot;
class LocalUserPremiumData;
class UserKitsController;

// The signed-in player: who it is, what it may and what it has. Its items are in the Inventory, and what other managers
// keep of it goes to them through ProfileParts.
//
// The setters of the level, the experience and the balances raise their event on every call, the same value included.
// A document of the server is written without the balances' events.
class LocalUser {
 public:
  using Document = JSON_LocalUserTotalInfo;

  // --- From the web server
  // Takes the profile document. std::runtime_error for one that the server refused, which changes nothing, and for one
  // that lacks the kits; JsonError for what is no such document.
  static void Init(const std::string& jsonDataStr);
  // Takes what changes often: all but the kits, the profile's looks and the clan.
  static void ParseRefreshResponse(const Document& document);
  // Nobody is signed in any more.
  static void Clean();
  // Lives until then. It owns the callbacks that are of no use to the next player.
  static const engine::Object& Session();

  // These ask the web server, and take its reply when it comes. The first asks for what changes often.
  static void RequestRefreshLite();
  // For the balances and trophies, a moment later.
  static void RequestDelayBaseInfoRefresh();
  // For all that a change which failed on the way may have left wrong: that, the items, the kits and the looks. `done`
  // hears whether it has come.
  static void RequestRefreshAll(engine::Callback<bool> done);
  static void UpdateSeasonsPointAfterSeasonActivation(const JSON_ActivateSeasonData& sd);
  static void ProcessBoughtUserSeasonPass(const Document::JSON_UserSeason& pass);

  static inline engine::Event<> OnInfoRefreshChangedEvent;      // a profile document was taken
  static inline engine::Event<> OnBaseInfoRefreshChangedEvent;  // balances and trophies alone were

  // --- Who it is
  static int UserID() { return LocalAccount::UserID; }  // 0 before the first sign-in, -1 after Clean
  static const ::Permission& Permission() { return _permission; }
  static bool IsBanned() { return _isBanned; }
  static int64_t Time2Delete() { return _time2Delete; }  // of the account, on the web server's clock; 0: never
  static void SetTime2Delete(int64_t time) { _time2Delete = time; }

  static const std::string& Name() { return LocalAccount::Name; }
  // An accepted change of the name: it uses up a free one.
  static void SetName(std::string name);
  static int FreeChangeName() { return _freeChangeName; }  // how many are left
  static inline engine::Event<> OnNameChangedEvent;

  static int16_t Level() { return _level; }
  static void SetLevel(int16_t level);
  static inline engine::Event<> OnLevelChangedEvent;
  static int Exp() { return _exp; }
  static int MinExp() { return _minExp; }  // of the current level
  static int MaxExp() { return _maxExp; }
  static void SetExp(int exp);
  static inline engine::Event<> OnExpChangedEvent;
  static int Trophies() { return _trophies; }
  static void SetTrophies(int trophies);  // never below 0
  static inline engine::Event<> OnTrophiesChangedEvent;

  // --- How it looks to others. A change shows at once, and is undone if the server refuses it.
  static int CardID();
  static void SetCardId(int card_id, bool delayedRequest);
  static int LogoID();
  static void SetLogoId(int logo_id, bool delayedRequest);
  static LocalMedalSlot& MedalSlot();

  // --- What it takes into battle
  static UserKitsController& KitsCtrl();

  static LocalUserPremiumData& PremiumData();
  static bool HavePremium();
  static void ExtendPremium(int durationSec);

  // --- Balances. The server decides what the player can afford: they may fall below 0 until its next document.
  using Currency = ShopCost::Currency;
  static int Balance(Currency currency) { return _balances[static_cast<int>(currency)]; }
  static int VCur() { return Balance(Currency::VCur); }
  static int RCur() { return Balance(Currency::RCur); }
  static int PVPCur() { return Balance(Currency::PVPCur); }
  static int SeasonPoints() { return Balance(Currency::SCur); }
  static int BCur() { return Balance(Currency::BCur); }
  static int GCur() { return Balance(Currency::GCur); }
  static int TCur() { return Balance(Currency::TCur); }
  static int ACur() { return Balance(Currency::ACur); }
  static int DCur() { return Balance(Currency::DCur); }
  static int FCur() { return Balance(Currency::FCur); }

  static void SetBalance(Currency currency, int amount);
  static void SetVCur(int amount) { SetBalance(Currency::VCur, amount); }
  static void SetRCur(int amount) { SetBalance(Currency::RCur, amount); }
  static void SetPVPCur(int amount) { SetBalance(Currency::PVPCur, amount); }
  static void SetSeasonPoints(int amount) { SetBalance(Currency::SCur, amount); }
  static void SetBCur(int amount) { SetBalance(Currency::BCur, amount); }
  static void SetGCur(int amount) { SetBalance(Currency::GCur, amount); }
  static void SetTCur(int amount) { SetBalance(Currency::TCur, amount); }
  static void SetACur(int amount) { SetBalance(Currency::ACur, amount); }
  static void SetDCur(int amount) { SetBalance(Currency::DCur, amount); }
  static void SetFCur(int amount) { SetBalance(Currency::FCur, amount); }

  static inline engine::Event<> OnVCurAmountChangedEvent, OnRCurAmountChangedEvent, OnPVPCurAmountChangedEvent,
      OnSeasonPointsAmountChangedEvent, OnBCurAmountChangedEvent, OnGCurAmountChangedEvent, OnTCurAmountChangedEvent,
      OnACurAmountChangedEvent, OnDCurAmountChangedEvent, OnFCurAmountChangedEvent;

  // All ten events are raised. std::overflow_error, and no change, for an amount that no balance can hold.
  static void SubShopCost(const ShopCost& cost);
  static void GaveShopCost(const ShopCost& cost);
  // Only these balances are touched.
  static void SubShopCost(uint32_t money, uint32_t gem);
  static void SubShopCost(uint32_t money, uint32_t gem, uint32_t keys);
  static void SubShopCost(uint32_t money, uint32_t gem, uint32_t keys, uint32_t bcur);
  // So many times the price.
  static void SubShopCost(const ShopCost& cost, int count);
  static void GaveShopCost(const ShopCost& cost, int count);

 private:
  static void ParseBaseUserData(const Document::JSON_BaseInfo& info);
  static void ParseUserData(const Document::JSON_BaseInfo& info);
  static void ParseBalances(const Document::JSON_BaseInfo& info);
  static void ParseConfigData(const std::optional<JSON_Config>& config);
  static void ParseProfile(const std::optional<Document::JSON_Profile>& profile);

  static inline int _freeChangeName = 0;
  static inline int16_t _level = 0;
  static inline int _exp = 0, _minExp = 0, _maxExp = 0;
  static inline int _trophies = 0;
  static inline ::Permission _permission;
  static inline bool _isBanned = false;
  static inline int64_t _time2Delete = 0;
  static inline std::array<int, ShopCost::kCurrencies> _balances{};  // by Currency
};
