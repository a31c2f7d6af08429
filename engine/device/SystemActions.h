#pragma once

#include <cstdint>
#include <string>

#include "engine/device/Service.h"

namespace engine {

class Clipboard : public Service<Clipboard> {
 public:
  virtual bool SetText(const std::string& text);
  virtual std::string Text() const { return {}; }
};

class Links : public Service<Links> {
 public:
  // Opens a page in the player's browser. Refuses everything except plain http and https addresses.
  bool Open(const std::string& address);

 protected:
  virtual bool Launch(const std::string& address);
};

class Sharing : public Service<Sharing> {
 public:
  // Lets the player share a text and a link. `done` receives the chosen program or person.
  virtual void Share(const std::string& subject, const std::string& text, const std::string& link,
                     Answer<std::string> done);
};

class Vibration : public Service<Vibration> {
 public:
  virtual void Vibrate(int64_t milliseconds, int amplitude);  // `amplitude`: 1..255
  virtual void Tick() {}
  virtual void DoubleClick() {}
  virtual void Stop() {}
  // Sets the low and high frequency motors of the gamepad, 0..1, until the next call.
  virtual void SetGamepadMotors(float low, float high);
};

}  // namespace engine
