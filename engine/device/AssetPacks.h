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

// Where the content of an installed pack lies.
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

// Parts of the game that are fetched when they are needed.
class AssetPacks : public Service<AssetPacks> {
 public:
  virtual void Locate(const std::string& pack, Answer<AssetPackPlace> done);  // fails unless it is installed
  virtual void QueryState(const std::string& pack, Answer<AssetPackState> done);
  // True when the download has been asked for; its course arrives as events.
  virtual bool Fetch(const std::string& pack);
  virtual bool CancelFetch(const std::string& pack);
  // Asks the player about downloads that wait for a confirmation.
  virtual void Confirm(Answer<> done);

  inline static Event<const AssetPackState&> OnStateChanged;
};

}  // namespace engine
