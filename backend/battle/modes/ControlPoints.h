#pragma once

#include "backend/battle/modes/ModeFlow.h"
#include "game/net/battle/modes/ControlPointEvents.h"

namespace backend {

struct ControlPointsTuning {
  std::vector<int> capture;  // milliseconds that a capture takes with one, two, and three or more fighters
  int pay = 0;               // team points per second for each captured point
  static void Describe(engine::ClassBuilder<ControlPointsTuning>& is);
};

// Teams capture points on the map by standing in them, and earn team points while they hold them.
class ControlPoints : public ModePart {
 public:
  explicit ControlPoints(ModeFlow& flow);

  void OnState(GameModeState state) override;
  void Tick() override;
  std::optional<engine::Dictionary> CommonData() const override;
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

 private:
  static constexpr BattleTeam kNobody{0};
  struct Point {
    uint8_t index = 0;
    MapPlace place;
    BattleTeam team = kNobody;  // the owner, or the team that is capturing it
    ControlPointState state = ControlPointState::None;
    float progress = 0;  // 0 to 100
    bool isFalling = false;
    int sentProgress = 0, nextUpdateAt = 0;
  };
  // Progress per second with `fighters` players of one team in the point.
  float SpeedOf(int fighters) const;
  void Advance(Point& point);
  void Take(Point& point, BattleTeam team, float change);
  void Lose(Point& point, BattleTeam attackers, float change);
  template <class Event>
  void SendState(Point& point);
  void RewardThoseInside(const Point& point, BattleTeam team, RewardType reward);

  ModeFlow& _flow;
  const ControlPointsTuning _tuning;
  std::vector<Point> _points;
  int _lastTick = 0, _nextPay = 0;
};

}  // namespace backend
