#include "game/uikit/GUIHelperV2.h"

#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "game/assets/AssetManager.h"
#include "game/profile/UtilsItems.h"
#include "game/profile/items/Medal.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

namespace GUIHelperV2 {

namespace {

template <class Picture>
Picture* OrErrorIcon(Picture* picture, std::string_view path) {
  if (picture) return picture;
  Log::Error("Error Load {0} path: {1}", std::is_same_v<Picture, Sprite> ? "Sprite" : "Texture", path);
  return Resources::Load<Picture>("Gui/Icons/errorIcon");
}

template <class T>
T* FromItemIcons(std::string_view path) {
  // The loader only finds item icons, and not the sprites of atlases.
  if (path.find("LumenUIAtlases") != std::string_view::npos) return nullptr;
  const IAssetLoader* const loader = AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons);
  return loader ? loader->Load<T>(path) : nullptr;
}

}  // namespace

Sprite* LoadSprite(std::string_view spriteName) {
  return OrErrorIcon(Resources::Load<Sprite>(spriteName), spriteName);
}

Sprite* GetSpriteFromLoader(std::string_view path) {
  return OrErrorIcon(FromItemIcons<Sprite>(path), path);
}

Texture* GetTextureFromLoader(std::string_view path) {
  return OrErrorIcon(FromItemIcons<Texture>(path), path);
}

std::vector<Ref<Sprite>> GetFrames(CCItem& card) {
  std::vector<Ref<Sprite>> frames;
  if (const SpriteAtlas* const atlas = FromItemIcons<SpriteAtlas>(card.IcoFileName)) {
    for (const auto& sprite : atlas->Sprites()) frames.emplace_back(sprite.get());
  }
  if (frames.empty()) frames.emplace_back(card.Ico().Sprite());
  return frames;
}

void FillMedal(Medal* m, Image& medal) {
  if (!m) return;
  const auto [left, right] = UIUtils::GetMedalRarityGradientColors(m->RarityType);
  const auto [leftPower, rightPower] = UIUtils::GetMedalRarityGradientsPower(m->RarityType);
  Material& material = medal.OwnMaterial();
  material.SetColor("_Color1", left);
  material.SetColor("_Color2", right);
  material.SetFloat("_LeftColorPower", leftPower);
  material.SetFloat("_RightColorPower", rightPower);
  Sprite* sprite = m->Ico().Sprite();
  if (Utils::IsStubSprite(sprite)) {
    Log::Error("Error Load Sprite path: {0}", m->IcoFileName);
    sprite = GetSpriteFromLoader("Medals/0");
  }
  medal.SetSprite(sprite);
}

void SetAlpha(const SceneObject* container, float alpha) {
  if (!container) return;
  for (Graphic* graphic : container->GetComponentsInChildren<Graphic>(true)) graphic->SetAlpha(Clamp01(alpha));
}

float GetAlpha(const SceneObject* container) {
  const Graphic* const first = container ? container->GetComponentInChildren<Graphic>(true) : nullptr;
  return first ? first->GetColor().a : 0;
}

std::string ModifyToRichText(std::string str) {
  constexpr std::pair<std::string_view, std::string_view> steps[] = {
      {"[-]", "</color>"}, {"]}", "$000$"}, {"{[", "$001$"}, {"[", "<color=#"},
      {"]", ">"},          {"$000$", "]}"}, {"$001$", "{["}};
  for (const auto& [from, to] : steps) {
    for (size_t at = str.find(from); at != std::string::npos; at = str.find(from, at + to.size())) {
      str.replace(at, from.size(), to);
    }
  }
  return str;
}

std::string GetRomeRank(int rank) {
  return rank >= 1 && rank <= 10 ? UIUtils::ToRoman(rank) : "";
}

Color GetRarityColor(ItemRarityType rarityType) {
  using enum ItemRarityType;
  if (rarityType == SUPREME) return UIUtils::ANCIENT_NAME_COLOR;
  const bool hasColor = rarityType == COMMON || rarityType == RARE || rarityType == EPIC || rarityType == LEGENDARY;
  return hasColor ? UIUtils::GetColorByRarityType(rarityType) : Color{};
}

}  // namespace GUIHelperV2
