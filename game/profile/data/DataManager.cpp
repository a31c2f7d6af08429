/*
 * Gives DocumentCache the storage keys and addresses for the static data.
 */
#include "game/profile/data/DataManager.h"

DataManager& DataManager::Instance() {
  // Never deleted, so it stays usable during static destruction.
  static DataManager& instance = *new DataManager;
  return instance;
}

DataManager::DataManager()
    : DocumentCache({.name = "DataManager",
                     .key = "CRC",
                     .folder = "Config/CRC/",
                     .versionsUrl = UrlType::GET_CRC_URL,
                     .documentUrl = UrlType::GET_DATA_URL}) {}
