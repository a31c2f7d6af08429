#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "engine/device/Service.h"

namespace engine {

struct Notification {
  int id = 0;  // a new one with the same id takes the old one's place
  std::string title, text;
  std::string channel;
  int64_t delaySeconds = 0;
  int64_t repeatSeconds = 0;  // 0: once
};

// Reminders that the device shows by itself.
class LocalNotifications : public Service<LocalNotifications> {
 public:
  virtual void CreateChannel(const std::string& id, const std::string& name, const std::string& description);
  virtual bool Schedule(const Notification& notification);
  virtual bool Cancel(int id);  // false when none was waiting
  virtual int CancelAll();      // how many were waiting
};

// Messages that the maker sends to the device.
class PushMessages : public Service<PushMessages> {
 public:
  virtual void RequestToken(Answer<std::string> done);
  virtual void Subscribe(const std::string& topic, Answer<> done);
  virtual void Unsubscribe(const std::string& topic, Answer<> done);
  // The data of the message that the player opened the game with, as JSON; empty when there was none.
  virtual std::string LaunchData() const { return {}; }
  virtual void ClearLaunchData() {}

  inline static Event<const std::string& /*token*/> OnTokenChanged;
  inline static Event<const std::string& /*json*/> OnMessage;  // arrived while the game runs
};

}  // namespace engine
