#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "engine/device/Service.h"

namespace engine {

struct Notification {
  int id = 0;  // a notification replaces an earlier one with the same id
  std::string title, text;
  std::string channel;
  int64_t delaySeconds = 0;
  int64_t repeatSeconds = 0;  // 0: once
};

// Notifications that the device shows at a scheduled time.
class LocalNotifications : public Service<LocalNotifications> {
 public:
  virtual void CreateChannel(const std::string& id, const std::string& name, const std::string& description);
  virtual bool Schedule(const Notification& notification);
  virtual bool Cancel(int id);  // returns false if there was none
  virtual int CancelAll();      // returns the number of cancelled notifications
};

// Messages that the developers send to the device.
class PushMessages : public Service<PushMessages> {
 public:
  virtual void RequestToken(Answer<std::string> done);
  virtual void Subscribe(const std::string& topic, Answer<> done);
  virtual void Unsubscribe(const std::string& topic, Answer<> done);
  // The data of the message with which the player opened the game, as JSON. Empty if there was none.
  virtual std::string LaunchData() const { return {}; }
  virtual void ClearLaunchData() {}

  inline static Event<const std::string& /*token*/> OnTokenChanged;
  inline static Event<const std::string& /*json*/> OnMessage;  // received while the game is running
};

}  // namespace engine
