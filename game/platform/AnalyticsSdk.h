#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Event.h"
#include "engine/device/Service.h"

// One thing that happened, for statistics.
struct AnalyticEvent {
  using Value = std::variant<int64_t, double, std::string>;
  using Parameters = std::vector<std::pair<std::string, Value>>;
  std::string name;
  Parameters parameters;

  std::string ToString() const;  // one line of JSON
};

// A service outside of the game that counts what happens in it.
class EventSink {
 public:
  virtual ~EventSink() = default;
  virtual void SetUserId([[maybe_unused]] const std::string& userId) {}
  virtual void LogEvent([[maybe_unused]] const AnalyticEvent& event) {}
};
// How the game is played.
class AnalyticsSdk : public engine::Service<AnalyticsSdk>, public EventSink {
 public:
  // Whether the device has what the service needs; it may fetch what is missing.
  virtual void CheckDependencies(engine::Answer<> done) { engine::Reply(done, engine::kDone); }
};
// Where players come from. Its values are all texts.
class AttributionSdk : public engine::Service<AttributionSdk>, public EventSink {
 public:
  using Pairs = std::vector<std::pair<std::string, std::string>>;
  struct Settings {
    std::string developerKey;
    std::string inviteTemplate;  // by which the service makes invitations
    bool hasConsent = false;     // to the use of the player's data and to personal adverts; the law protects him anyway
  };
  virtual void Start([[maybe_unused]] const Settings& settings) {}
  // Answers with a link that leads whoever follows it to this player's game.
  virtual void GenerateInviteLink(const Pairs& parameters, engine::Answer<std::string> done);
  // What a watched advert has earned.
  struct AdRevenue {
    std::string monetizationNetwork, mediationNetwork, currency;
    double revenue = 0;
  };
  virtual void LogAdRevenue([[maybe_unused]] const AdRevenue& adRevenue,
                            [[maybe_unused]] const Pairs& additionalParams) {}

  ENGINE_NESTED_ENUM(StatusCode, int32_t, EventTimeout = 10, SkippingEvent = 11, NetworkError = 40, NoDEVKey = 41,
                     StatusCodeFailure = 50, Null = 200);
  // A link that the game was opened with.
  struct DeepLink {
    ENGINE_NESTED_ENUM(Status, uint8_t, FOUND, NOT_FOUND, ERROR);
    Status status = Status::FOUND;
    bool isDeferred = false;  // the player had to install the game first
  };
  inline static engine::Event<StatusCode, const std::string& /*errorDescription*/> OnRequestResponse, OnInAppResponse;
  inline static engine::Event<const DeepLink&> OnDeepLinkReceived;
  // How the player came to the game, once after its installation.
  inline static engine::Event<const engine::Outcome&, const std::string& /*data*/> OnConversionData;
};
