#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "engine/device/Service.h"

namespace engine {

ENGINE_ENUM(AssetPackStatus, int32_t, UNKNOWN, PENDING, DOWNLOADING, TRANSFERRING, COMPLETED, FAILED, CANCELED,
            WAITING_FOR_WIFI, NOT_INSTALLED, REQUIRES_USER_CONFIRMATION);
ENGINE_ENUM(AssetPackError, int32_t, NO_ERROR = 0, APP_UNAVAILABLE = -1, PACK_UNAVAILABLE = -2, INVALID_REQUEST = -3,
            DOWNLOAD_NOT_FOUND = -4, API_NOT_AVAILABLE = -5, NETWORK_ERROR = -6, ACCESS_DENIED = -7,
            INSUFFICIENT_STORAGE = -10, APP_NOT_OWNED = -13, CONFIRMATION_NOT_REQUIRED = -14,
            UNRECOGNIZED_INSTALLATION = -15, INTERNAL_ERROR = -100);

// The location of an installed pack's content.
struct AssetPackPlace {
  std::string file;
  int64_t offset = 0, size = 0;  // bytes
};

struct AssetPackState {
  std::string pack;
  AssetPackError error = AssetPackError::NO_ERROR;
  AssetPackStatus status = AssetPackStatus::UNKNOWN;
  int64_t bytesDownloaded = 0, bytesInTotal = 0;
  int transferPercent = 0;
};

// Parts of the game that are downloaded when they are needed.
class AssetPacks : public Service<AssetPacks> {
 public:
  virtual void Locate(const std::string& pack, Answer<AssetPackPlace> done);  // fails if the pack is not installed
  virtual void QueryState(const std::string& pack, Answer<AssetPackState> done);
  // Starts a download and returns true if that was possible. OnStateChanged reports the progress.
  virtual bool Fetch(const std::string& pack);
  virtual bool CancelFetch(const std::string& pack);
  // Asks the player to confirm downloads that need it.
  virtual void Confirm(Answer<> done);

  inline static Event<const AssetPackState&> OnStateChanged;
};

}  // namespace engine
