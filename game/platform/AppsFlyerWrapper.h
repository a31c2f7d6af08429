#pragma once

#include <string>

#include "game/platform/AnalyticsSdk.h"

// Reports players' actions to the attribution service.
class AppsFlyerWrapper {
 public:
  // `gdpr` is the player's consent to personalised adverts. Does nothing if the installation has no key for the
  // service.
  static void StartSDK(bool gdpr);
  static void SetCustomerUserId(int userID);

  static void LogBuyIAPEvent(const std::string& iap, const std::string& isoCurrencyCode, double sum);
  static void LogAdsWatchedEvent(const std::string& type);
  static void LogLevelUpEvent(int level, int trophy);
  static void LogTutorialBeginEvent();
  static void LogTutorialStepEvent(const std::string& step);
  static void LogTutorialCompleteEvent();
  static void RateUsEvent(const std::string& res);
  static void BattleMatchEvent(const std::string& step);
  static void LogOpenByInviteEvent(const std::string& msg);
  static void LogAdRevenue(const AttributionSdk::AdRevenue& adRevenue, const AttributionSdk::Pairs& additionalParams);

  // Opens the system's sharing dialog with an invitation.
  static void InviteFriend();
  static inline std::string InviteLink;  // empty until the service has created it
};
