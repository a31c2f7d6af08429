#pragma once

#include <memory>
#include <string>

#include "game/assets/Ico.h"
#include "game/core/types/ItemTypes.h"

// This folder contains the bank, which sells packs, premium time, currencies and everything for real money. store/
// contains the connection to the platform's store, and chests/ the opening of chests.

ENGINE_ENUM(BannerType, int32_t, None, BankSet, BankVCur, BankRCur, BankPremium);
ENGINE_ENUM(BannerPriority, int32_t, Low, Normal, High, Important);

// Common base class of the bank's offers, so that lists, cards and the lobby's banners can show any of them.
class IBannerData : public engine::Object {
 public:
  // The kind of banner for this offer.
  virtual ::BannerType BannerType() const { return ::BannerType::None; }
  virtual ::BannerPriority BannerPriority() const { return ::BannerPriority::Low; }

  int ItemID = 0;  // unique within a list
  std::string SystemName;
  int Order = 0;
  bool Enabled = true;
  int Discount = 0;  // displayed percentage
  PopularityType Popularity = PopularityType::Simple;
  std::string BankPackNameTerm;

  ::Ico& Ico();
  virtual void UnloadAsset();  // the images are loaded again when they are needed
  std::string IcoFileName;

 private:
  std::unique_ptr<::Ico> _ico;
};
