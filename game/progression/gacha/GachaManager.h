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

// Prizes for tickets, for some time. Each draw brings one that the player does not have yet, and costs more than the
// one before.
struct GachaData {
  struct GachaReward {
    Reward reward;
    ShopCost Cost;  // of the draw at this place, whatever it brings
    int DropWeight = 0;
  };

  int ID = 0;
  bool IsEnabled = false;
  int LevelMin = 0, LevelMax = 0;      // of the player
  int64_t StartDate = 0, EndDate = 0;  // on the web server's clock
  std::vector<GachaReward> RewardItems;

  bool IsAvailable() const;
  int64_t TimeToEnd() const;
  std::string NameTerm() const;
  std::string Ico() const;  // a sign
};

// One that runs now, with what the player has of it.
struct GachaToSpin {
  const GachaData* Data = nullptr;
  std::vector<int> RecievedItems;  // places in its list, with those to skip
  std::vector<int> IndexToSkip;    // which he has from elsewhere, and the server does not know of yet

  int Step() const { return static_cast<int>(RecievedItems.size()); }
  bool IsRecieved(int index) const;
  const ShopCost* NextPrice() const;  // null when all is his
  float DropRate(int index) const;    // in percent
  bool NeedShowNotificationToSpin() const;
};

class GachaManager : public Singleton<GachaManager> {
 public:
  void Init(const JSON_GACHA& json);
  const std::vector<GachaData>& GachasList() const { return _gachas; }
  const GachaData* GetGachaWithReward(const CCItem& item) const;  // null when none that runs has it

  // What the player has won is asked for by whoever shows it first, and again after each GMNetworkManager::OnCaughtUp.
  bool IsInited() const { return _isInited; }
  void InitUserGachas(engine::Callback<> done);
  std::vector<GachaToSpin> GachasToSpinList() const;
  std::optional<GachaToSpin> Find(int id) const;

  // `done` hears the place of what he has won, which is his by then, or -1.
  void SpinGacha(int id, engine::Callback<int> done);

  // Which one the window shows next.
  int Chosen() const { return _chosen; }
  void Choose(int id) { _chosen = id; }
  void SetInspected(int id) { _inspected.insert(id); }  // until he gets tickets
  bool IsInspected(int id) const { return _inspected.contains(id); }

 private:
  void Spin(const GachaToSpin& gacha, engine::Callback<int> done);

  std::vector<GachaData> _gachas;
  std::map<int, std::vector<int>> _recieved;
  std::set<int> _inspected;
  bool _isInited = false;
  int _chosen = 0;
};
