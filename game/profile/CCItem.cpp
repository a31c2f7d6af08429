#include "game/profile/CCItem.h"

#include "engine/base/Format.h"
#include "game/assets/AssetManager.h"

namespace {

Ico& MakeOnce(std::unique_ptr<Ico>& ico, const std::string& fileName) {
  if (!ico) ico = std::make_unique<Ico>(AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons), fileName);
  return *ico;
}

}  // namespace

Ico& CCItem::Ico() {
  return MakeOnce(_ico, IcoFileName);
}
Ico& CCItem::IcoBig() {
  return MakeOnce(_icoBig, IcoBigFileName.empty() ? IcoFileName : IcoBigFileName);
}

std::string CCItem::ToString() const {
  return engine::Format("[CCItem] SystemName={0}, ItemID={1}, IsBuyed={2}, ItemType={3}, RarityType={4}", SystemName,
                        ItemID, IsBuyed, ItemType(), RarityType);
}
