#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ShopCost.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_GACHA;

// A gacha: a lottery for a limited time, paid in tickets. Each spin gives a prize that the player does not have yet,
// and costs more than the previous one.
struct GachaData {
  struct GachaReward {
    Reward reward;
    // Not the price of this prize: the first entry has the price of the first spin, the second entry that of the second
    // spin.
    ShopCost Cost;
    int DropWeight = 0;
  };

  int ID = 0;
  bool IsEnabled = false;
  int LevelMin = 0, LevelMax = 0;      // player levels, inclusive
  int64_t StartDate = 0, EndDate = 0;  // Unix seconds on the web server's clock
  std::vector<GachaReward> RewardItems;

  bool IsAvailable() const;
  int64_t TimeToEnd() const;
  std::string NameTerm() const;
  std::string Ico() const;  // name of a vector icon, see Signs
};

// A running gacha with the prizes that the player has received from it.
struct GachaToSpin {
  const GachaData* Data = nullptr;
  std::vector<int> RecievedItems;  // received prizes as indices into RewardItems; includes IndexToSkip
  // Indices of the prizes that the player got from another source, and that the server does not count as received yet.
  std::vector<int> IndexToSkip;

  int Step() const { return static_cast<int>(RecievedItems.size()); }
  bool IsRecieved(int index) const;
  const ShopCost* NextPrice() const;  // null if the player has every prize
  float DropRate(int index) const;    // in percent
  bool NeedShowNotificationToSpin() const;
};

class GachaManager : public Singleton<GachaManager> {
 public:
  void Init(const JSON_GACHA& json);
  const std::vector<GachaData>& GachasList() const { return _gachas; }
  const GachaData* GetGachaWithReward(const CCItem& item) const;  // an available gacha with this prize, or null

  // Whether the received prizes are up to date. Otherwise, the gacha window loads them when it opens.
  bool IsInited() const { return _isInited; }
  void InitUserGachas(engine::Callback<> done);
  std::vector<GachaToSpin> GachasToSpinList() const;
  std::optional<GachaToSpin> Find(int id) const;

  // Calls `done` with the index of the prize, which has been granted by then, or with -1.
  void SpinGacha(int id, engine::Callback<int> done);

  // Id of the gacha that the window selects when it opens. 0: the window keeps its previous selection.
  int Chosen() const { return _chosenId; }
  void Choose(int id) { _chosenId = id; }
  // Marks a gacha as seen, which hides its notification until the number of tickets changes.
  void SetInspected(int id) { _inspected.insert(id); }
  bool IsInspected(int id) const { return _inspected.contains(id); }

 private:
  void Spin(const GachaToSpin& gacha, engine::Callback<int> done);

  std::vector<GachaData> _gachas;
  std::map<int, std::vector<int>> _recieved;
  std::set<int> _inspected;
  bool _isInited = false;
  int _chosenId = 0;
};
