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
  // Opens a page in the player's browser. Anything but a plain http or https address is refused.
  bool Open(const std::string& address);

 protected:
  virtual bool Launch(const std::string& address);
};

class Sharing : public Service<Sharing> {
 public:
  // Lets the player pass a text and a link on; answers with the program or person that was chosen.
  virtual void Share(const std::string& subject, const std::string& text, const std::string& link,
                     Answer<std::string> done);
};

class Vibration : public Service<Vibration> {
 public:
  virtual void Vibrate(int64_t milliseconds, int amplitude);  // 1..255
  virtual void Tick() {}
  virtual void DoubleClick() {}
  virtual void Stop() {}
  // The low and the high motor of the gamepad, 0..1, until they are set again.
  virtual void SetGamepadMotors(float low, float high);
};

}  // namespace engine
