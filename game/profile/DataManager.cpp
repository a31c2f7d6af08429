#include "game/profile/DataManager.h"

#include "engine/storage/Resources.h"

using namespace engine;

const std::string& DataManager::GetData(CRCType type) {
  const auto [document, isNew] = _data.try_emplace(type);
  if (isNew) {
    const std::string path = Format("Config/CRC/CRCD{0:D}", type);
    if (!Resources::ReadText(path, document->second)) Log::Error("File: {0} not exists", path);
  }
  return document->second;
}
