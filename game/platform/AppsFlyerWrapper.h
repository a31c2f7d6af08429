#pragma once

#include <string>

#include "game/platform/AnalyticsSdk.h"

// Tells the attribution service what players from its campaigns do.
class AppsFlyerWrapper {
 public:
  // With the player's consent to personal adverts, or without. Off where the installation has no key for it.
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

  // Lets the player pass an invitation on.
  static void InviteFriend();
  static inline std::string InviteLink;  // empty until the service has made it
};
