#pragma once

#include <string>

// Tells the attribution service what players from its campaigns do.
class AppsFlyerWrapper {
 public:
  static void StartSDK(bool gdpr);  // with the player's consent to personal adverts, or without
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

  // Lets the player pass an invitation on.
  static void InviteFriend();
};
