#pragma once

#include <cstdint>
#include <optional>
#include <string>

// A countdown in calendar time: it also runs while the device is in standby, like the countdowns on the servers.
class Duration {
 public:
  // With `delayedInit`, the countdown starts with the first call of Calc.
  explicit Duration(float secLeft, bool delayedInit = false);
  // Counts down to a time in Unix seconds on the web server's clock, and one second more. When the countdown has ended,
  // it has certainly ended for the server, too.
  static Duration Until(int64_t serverTime);
  // Like Until, for fields in which 0 means that there is no countdown.
  static std::optional<Duration> UntilIfAny(int64_t serverTime);

  float TotalSecLeft() const;  // negative after the end
  bool IsFinished() const { return TotalSecLeft() <= 0; }
  // Starts a delayed countdown. No effect if it is already running.
  void Calc();

  std::string ToString() const;

 private:
  float _secAtStart;
  std::optional<int64_t> _startTime;  // UTC, in milliseconds
};

// An object with a countdown that DurationManager can watch.
class IItemWithDuration {
 public:
  virtual std::optional<::Duration>& Duration() = 0;
  // An id that is unique among the objects of the same class.
  virtual int HashForDurationManager() const = 0;
  virtual std::string ToString() const = 0;

 protected:
  ~IItemWithDuration() = default;
};
