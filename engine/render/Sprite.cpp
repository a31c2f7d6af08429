/*
 * Decodes PNG files into sprites, either one for the whole picture or many named parts of a shared
 * one. A sprite only refers to its texture; the owner is the sprite itself if it was read from its
 * own file, or the atlas if it was cut from one. Both readers are registered with Resources during
 * static initialization. An atlas keeps its sprites sorted by name, which lookup and insertion
 * both rely on.
 */
#include "engine/render/Sprite.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/render/Texture.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

SpriteBorder ReadBorder(const Json& json) {
  const auto side = [&](int index) { return static_cast<float>(json[index].Number()); };
  return {side(0), side(1), side(2), side(3)};
}

std::string_view NameOf(const std::unique_ptr<Sprite>& sprite) {
  return sprite->Name();
}

}  // namespace

Sprite::Sprite() = default;
Sprite::Sprite(Vec2 size) : _area{0, 0, size.x, size.y} {}
Sprite::~Sprite() = default;

// Does not take over `texture`, so the caller has to keep it alive, as both Read functions do by
// storing it in an owner.
std::unique_ptr<Sprite> Sprite::Make(std::string name, Texture* texture, const Rect& area, SpriteBorder border) {
  auto sprite = std::make_unique<Sprite>();
  sprite->SetName(std::move(name));
  sprite->_texture = texture;
  sprite->_area = area;
  sprite->_border = border;
  return sprite;
}

// In a texture 256 pixels wide, an area with x = 64 and width = 64 gives 0.25 for both.
Rect Sprite::Uv() const {
  const float width = static_cast<float>(_texture->Width()), height = static_cast<float>(_texture->Height());
  return {_area.x / width, _area.y / height, _area.width / width, _area.height / height};
}

std::unique_ptr<Asset> Sprite::Read(const std::string& bytes, const std::string& file) {
  std::unique_ptr<Texture> texture = Texture::FromPng(bytes);
  if (!texture) return nullptr;
  SpriteBorder border;
  // "ui/frame.png" becomes "ui/frame.sprite.json". Empty text leaves the border at zero.
  const std::string settings = ReadFile(file.substr(0, file.rfind('.')) + ".sprite.json");
  if (!settings.empty()) border = ReadBorder(Json::ParseAuthored(settings)["border"]);
  const Rect area{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  std::unique_ptr<Sprite> sprite = Make({}, texture.get(), area, border);
  sprite->_ownTexture = std::move(texture);
  return sprite;
}

SpriteAtlas::SpriteAtlas() = default;
SpriteAtlas::~SpriteAtlas() = default;

Sprite* SpriteAtlas::Find(std::string_view name) const {
  // The search returns the first name that is not less than `name`, which may be a different one,
  // hence the comparison.
  const auto found = std::ranges::lower_bound(_sprites, name, {}, &NameOf);
  return found != _sprites.end() && (*found)->Name() == name ? found->get() : nullptr;
}

void SpriteAtlas::Add(std::unique_ptr<Sprite> sprite) {
  auto place = std::ranges::lower_bound(_sprites, NameOf(sprite), {}, &NameOf);
  // erase() returns the position behind the removed sprite, which is where the new one belongs.
  // The old sprite is destroyed here, so pointers to it from Find become invalid.
  if (place != _sprites.end() && NameOf(*place) == NameOf(sprite)) place = _sprites.erase(place);
  _sprites.insert(place, std::move(sprite));
}

std::unique_ptr<Asset> SpriteAtlas::Read(const std::string& bytes, const std::string& file) {
  constexpr std::string_view ending = ".atlas.json";
  auto atlas = std::make_unique<SpriteAtlas>();
  // The whole ending is cut off, not just the part after the last dot: "ui/icons.atlas.json"
  // becomes "ui/icons.png".
  atlas->_texture = Texture::FromPng(ReadFile(file.substr(0, file.size() - ending.size()) + ".png"));
  if (!atlas->_texture) return nullptr;
  for (const Json& sprite : Json::ParseAuthored(bytes)["sprites"].Items()) {
    const auto number = [&](const char* key) { return static_cast<float>(sprite[key].Number()); };
    // Add sorts while inserting, so the file may list sprites in any order. Of two with the same
    // name, the later one stays.
    atlas->Add(Sprite::Make(sprite["name"].Text(), atlas->_texture.get(),
                            {number("x"), number("y"), number("width"), number("height")},
                            ReadBorder(sprite["border"])));
  }
  return atlas;
}

[[maybe_unused]] static const bool areReadersKnown = [] {
  Resources::RegisterReader(typeid(Sprite), {".png"}, &Sprite::Read);
  Resources::RegisterReader(typeid(SpriteAtlas), {".atlas.json"}, &SpriteAtlas::Read);
  return true;
}();

}  // namespace engine
