#pragma once

#include <cstdint>
#include <optional>
#include <string>

// A countdown by the calendar, which goes on while the computer sleeps, as the servers do.
class Duration {
 public:
  // With `delayedInit` it stands still until the first Calc.
  explicit Duration(float secLeft, bool delayedInit = false);
  // To a time of the web server's clock, in Unix seconds. It lasts a second longer, so that the server agrees when it
  // ends.
  static Duration Until(int64_t serverTime);
  // The same for records, in which 0 means that nothing runs.
  static std::optional<Duration> UntilIfAny(int64_t serverTime);

  float TotalSecLeft() const;  // below 0 after the end
  bool IsFinished() const { return TotalSecLeft() <= 0; }
  // Starts a delayed countdown. One that runs needs no call.
  void Calc();

  std::string ToString() const;

 private:
  float _secAtStart;
  std::optional<int64_t> _startTime;  // UTC, in milliseconds
};

// Something with a countdown that DurationManager can watch.
class IItemWithDuration {
 public:
  virtual std::optional<::Duration>& Duration() = 0;
  // Tells the things of one class apart.
  virtual int HashForDurationManager() const = 0;
  virtual std::string ToString() const = 0;

 protected:
  ~IItemWithDuration() = default;
};
