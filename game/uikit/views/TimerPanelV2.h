#pragma once

#include <string_view>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class IItemWithDuration;

namespace engine {
class Text;
}  // namespace engine

// Shows the remaining time of an IItemWithDuration, updated by the ticks of DurationManager (template "Kit/Timer").
class TimerPanelV2 : public engine::Component {
 public:
  virtual void Init(IItemWithDuration* item);
  void SetEndHandler(engine::Callback<> onEndHandler) { _onEndHandler = std::move(onEndHandler); }
  // Does not change the label if there is no item, or if it has no countdown.
  void UpdateTimer();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<TimerPanelV2>& is);

 protected:
  virtual void ShowTime(float secondsLeft);  // "5 min"
  virtual void DurationManager_OnTick(IItemWithDuration& sender);
  virtual void DurationManager_OnEnd(IItemWithDuration& sender);

  engine::Ref<engine::Text> _timerLabel;

 private:
  bool IsOwn(const IItemWithDuration& sender) const;

  engine::Ref<IItemWithDuration> _item;
  engine::Callback<> _onEndHandler;
  bool _isWhite = false;
};

// The label is a sentence with the time as a parameter: "Ends in 2 d 5 h".
class TimerInTextPanel : public TimerPanelV2 {
 protected:
  void Show(std::string_view parameter, std::string_view time);
};

// The time until a pack is no longer available. The parameter is "TIME".
class StockTimerPanel : public TimerInTextPanel {
 public:
  static void Describe(engine::ClassBuilder<StockTimerPanel>& is);

 protected:
  void ShowTime(float secondsLeft) override;
};

// The time until the player can request blueprints from the clan again. The parameter is "TIMER".
class BlueprintRequestsTimerPanelV2 : public TimerInTextPanel {
 public:
  static void Describe(engine::ClassBuilder<BlueprintRequestsTimerPanelV2>& is);

 protected:
  void ShowTime(float secondsLeft) override;
};

// Shows the remaining time in the format "25:01:01" (template "Kit/ChestTimer").
class ChestTimerPanelV2 : public TimerPanelV2 {
 public:
  static void Describe(engine::ClassBuilder<ChestTimerPanelV2>& is);

 protected:
  void ShowTime(float secondsLeft) override;
};
