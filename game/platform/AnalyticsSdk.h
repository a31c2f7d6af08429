#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Event.h"
#include "engine/device/Service.h"

// An analytics event.
struct AnalyticEvent {
  using Value = std::variant<int64_t, double, std::string>;
  using Parameters = std::vector<std::pair<std::string, Value>>;
  std::string name;
  Parameters parameters;

  std::string ToString() const;  // one line of JSON
};

// Base class of the external services that receive analytics events.
class EventSink {
 public:
  virtual ~EventSink() = default;
  virtual void SetUserId([[maybe_unused]] const std::string& userId) {}
  virtual void LogEvent([[maybe_unused]] const AnalyticEvent& event) {}
};
// The service that records how the game is played.
class AnalyticsSdk : public engine::Service<AnalyticsSdk>, public EventSink {
 public:
  // Checks whether the device has what the service needs. The service may install what is missing.
  virtual void CheckDependencies(engine::Answer<> done) { engine::Reply(done, engine::kDone); }
};
// The service that records which campaign brought a player to the game. All its parameter values are texts.
class AttributionSdk : public engine::Service<AttributionSdk>, public EventSink {
 public:
  using Pairs = std::vector<std::pair<std::string, std::string>>;
  struct Settings {
    std::string developerKey;
    std::string inviteTemplate;  // id of the service's template for invitation links
    // The player's consent to data use and personalised adverts. The service treats all players as protected by privacy
    // law.
    bool hasConsent = false;
  };
  virtual void Start([[maybe_unused]] const Settings& settings) {}
  // Requests an invitation link, with which other people can open or install the game.
  virtual void GenerateInviteLink(const Pairs& parameters, engine::Answer<std::string> done);
  // The revenue from a watched advert.
  struct AdRevenue {
    std::string monetizationNetwork, mediationNetwork, currency;
    double revenue = 0;
  };
  virtual void LogAdRevenue([[maybe_unused]] const AdRevenue& adRevenue,
                            [[maybe_unused]] const Pairs& additionalParams) {}

  ENGINE_NESTED_ENUM(StatusCode, int32_t, EventTimeout = 10, SkippingEvent = 11, NetworkError = 40, NoDEVKey = 41,
                     StatusCodeFailure = 50, Null = 200);
  // A link that opened the game.
  struct DeepLink {
    ENGINE_NESTED_ENUM(Status, uint8_t, FOUND, NOT_FOUND, ERROR);
    Status status = Status::FOUND;
    bool isDeferred = false;  // the player had to install the game first
  };
  inline static engine::Event<StatusCode, const std::string& /*errorDescription*/> OnRequestResponse, OnInAppResponse;
  inline static engine::Event<const DeepLink&> OnDeepLinkReceived;
  // How the player found the game. Raised once after the installation.
  inline static engine::Event<const engine::Outcome&, const std::string& /*data*/> OnConversionData;
};
