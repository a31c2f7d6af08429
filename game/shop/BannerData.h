#pragma once

#include <memory>
#include <string>

#include "game/assets/Ico.h"
#include "game/core/types/ItemTypes.h"

// This folder is the bank: what is sold in packs, by the day or for real money, and the platform's store.

ENGINE_ENUM(BannerType, int32_t, None, BankSet, BankVCur, BankRCur, BankPremium);
ENGINE_ENUM(BannerPriority, int32_t, Low, Normal, High, Important);

// What everything that the bank offers has in common, for lists, cards and the lobby's banners.
class IBannerData : public engine::Object {
 public:
  // What an offer without a banner of its own says of it.
  virtual ::BannerType BannerType() const { return ::BannerType::None; }
  virtual ::BannerPriority BannerPriority() const { return ::BannerPriority::Low; }

  int ItemID = 0;  // unique within a list
  std::string SystemName;
  int Order = 0;
  bool Enabled = true;
  int Discount = 0;  // percent, as it is shown
  PopularityType Popularity = PopularityType::Simple;
  std::string BankPackNameTerm;

  ::Ico& Ico();
  virtual void UnloadAsset();  // the pictures load again when they are looked at
  std::string IcoFileName;

 private:
  std::unique_ptr<::Ico> _ico;
};
