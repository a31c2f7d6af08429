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

// This folder has the player's account: profile, inventory, statistics and rating, and the signed requests that change
// them.

class LocalMedalSlot;
class LocalUserPremiumData;
class UserKitsController;

// The local player: identity, permissions, balances and progress. The player's items are in the Inventory. Other parts
// of the profile belong to other managers, which receive them through ProfileParts.
//
// The setters of the level, the experience and the balances raise their event on every call, even if the value is the
// same. Reading a document of the server does not raise the balances' events.
class LocalUser {
 public:
  using Document = JSON_LocalUserTotalInfo;

  // --- Documents of the web server
  // Reads the profile document. Throws std::runtime_error if the server refused the request (then nothing is changed),
  // or if the document has no kits. Throws a JsonError if the text is malformed.
  static void Init(const std::string& jsonDataStr);
  // Reads the parts that change often: everything except the kits, the decorations of the profile and the clan.
  static void ParseRefreshResponse(const Document& document);
  // Clears the data. No player is logged in any more.
  static void Clean();
  // Exists until the player is logged out. Use it as the owner of callbacks that must not be called for the next
  // player.
  static const engine::Object& Session();

  // Requests the parts of the profile that change often, and reads them when the reply arrives.
  static void RequestRefreshLite();
  // Requests only balances and trophies, after a short delay.
  static void RequestDelayBaseInfoRefresh();
  // Requests everything that a failed change may have left wrong: the parts that change often, the items, the kits and
  // the decorations. Calls `done` with whether that succeeded.
  static void RequestRefreshAll(engine::Callback<bool> done);
  static void UpdateSeasonsPointAfterSeasonActivation(const JSON_ActivateSeasonData& sd);
  static void ProcessBoughtUserSeasonPass(const Document::JSON_UserSeason& pass);

  static inline engine::Event<> OnInfoRefreshChangedEvent;      // a profile document was read
  static inline engine::Event<> OnBaseInfoRefreshChangedEvent;  // only balances and trophies were refreshed

  // --- Identity and progress
  static int UserID() { return LocalAccount::UserID; }  // 0 before the first login, -1 after Clean
  static const ::Permission& Permission() { return _permission; }
  static bool IsBanned() { return _isBanned; }
  // When the account will be deleted, in server Unix seconds. 0: never.
  static int64_t Time2Delete() { return _time2Delete; }
  static void SetTime2Delete(int64_t time) { _time2Delete = time; }

  static const std::string& Name() { return LocalAccount::Name; }
  // Call this after the server has accepted a new name. Uses up a free name change.
  static void SetName(std::string name);
  static int FreeChangeName() { return _freeChangeName; }  // number of free name changes left
  static inline engine::Event<> OnNameChangedEvent;

  static int16_t Level() { return _level; }
  static void SetLevel(int16_t level);
  static inline engine::Event<> OnLevelChangedEvent;
  static int Exp() { return _exp; }
  static int MinExp() { return _minExp; }  // experience at which the current level begins
  static int MaxExp() { return _maxExp; }
  static void SetExp(int exp);
  static inline engine::Event<> OnExpChangedEvent;
  static int Trophies() { return _trophies; }
  static void SetTrophies(int trophies);  // never below 0
  static inline engine::Event<> OnTrophiesChangedEvent;

  // --- Decorations that other players see. A change is shown at once, and reverted if the server refuses it.
  static int CardID();
  static void SetCardId(int card_id, bool delayedRequest);
  static int LogoID();
  static void SetLogoId(int logo_id, bool delayedRequest);
  static LocalMedalSlot& MedalSlot();

  // --- Kits and premium time
  static UserKitsController& KitsCtrl();

  static LocalUserPremiumData& PremiumData();
  static bool HavePremium();
  static void ExtendPremium(int durationSec);

  // --- Balances. The client subtracts prices itself, but only the server decides whether the player can pay. So a
  // balance may be negative until the server's next document.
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

  // Change all balances and raise all ten events. Throw std::overflow_error and change nothing if an amount is too
  // large for a balance.
  static void SubShopCost(const ShopCost& cost);
  static void GaveShopCost(const ShopCost& cost);
  // Subtract only from the balances that the parameters name.
  static void SubShopCost(uint32_t money, uint32_t gem);
  static void SubShopCost(uint32_t money, uint32_t gem, uint32_t keys);
  static void SubShopCost(uint32_t money, uint32_t gem, uint32_t keys, uint32_t bcur);
  // Like SubShopCost(cost) and GaveShopCost(cost), for `count` times the price.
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
