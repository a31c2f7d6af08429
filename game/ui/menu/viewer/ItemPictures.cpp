/*
 * Provides item icons at once as clear textures and fills in their pixels later. PictureOf creates
 * an entry and queues it, and Work handles one queued entry per drawn frame. The first turn looks
 * for a stored file in the background; if that fails, the entry is queued again and its second
 * turn renders, shrinks and stores the icon. Both ways end in Finish. Icons that are not a
 * PictureSubject use vector images instead.
 */
#include "game/ui/menu/viewer/ItemPictures.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Format.h"
#include "engine/base/TaskQueue.h"
#include "engine/device/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Files.h"
#include "engine/ui/Signs.h"
#include "game/assets/AssetManager.h"
#include "game/core/SceneNames.h"
#include "game/ui/menu/viewer/PictureStudio.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr float kSignTextureSide = 320;

using Pixels = std::vector<uint32_t>;

// Returns the vector image with the icon's name, or else the one for its class or for its folder, such as "Abilities/".
Sign* SignOf(std::string_view icon) {
  const size_t slash = icon.rfind('/');
  if (slash == icon.npos) return nullptr;
  for (const std::string_view name : {icon, PictureSubject::StandInSign(icon), icon.substr(0, slash + 1)}) {
    // The first name that is found decides, even if its sprite is not a Sign; the result is then
    // null.
    if (Sprite* const sign = Signs::All().Find(name)) return dynamic_cast<Sign*>(sign);
  }
  return nullptr;
}

Pixels ReadPicture(const std::string& file, int width, int height) {
  std::error_code error;  // `file_size` also reports an error if `file` is a folder
  const uintmax_t size = fs::file_size(file, error);
  // Rejects a file larger than twice the raw pixels before reading it: for 100 x 50 the limit is
  // 40000 bytes. An empty result stands for every kind of failure, including a wrong picture size.
  if (error || size > 2 * sizeof(uint32_t) * width * height) return {};
  const std::unique_ptr<Texture> read = Texture::FromPng(ReadFile(file));
  return read && read->Width() == width && read->Height() == height ? read->Pixels() : Pixels();
}

// Stores the icon, and deletes older versions in its folder. If writing fails, the next start renders the icon again.
void StorePicture(const fs::path& file, const Texture& picture) {
  std::error_code ignored;
  fs::remove_all(file.parent_path(), ignored);
  fs::create_directories(file.parent_path(), ignored);
  // Written under another name and renamed only after a successful close, so a partly written
  // picture never has the name that ReadFromDisk looks for.
  const fs::path unfinished = file.parent_path() / "unfinished";
  std::ofstream stream(unfinished, std::ios::binary);
  stream << picture.ToPng();
  stream.close();
  if (stream) fs::rename(unfinished, file, ignored);
}

Object* MakeIcon(std::string_view name, const ClassInfo& type) {
  if (&type == &ClassOf<Sprite>()) return ItemPictures::Instance().SpriteOf(name);
  if (&type == &ClassOf<Texture>()) return ItemPictures::Instance().TextureOf(name);
  return nullptr;
}
// The variable exists only so that its initialiser registers the maker without a call from
// elsewhere.
[[maybe_unused]] const bool isKnown = AssetManager::AddMaker(AssetGroupType::ItemIcons, &MakeIcon);

}  // namespace

ItemPictures::ItemPictures() {
  Scenes::OnLoaded.Add(this, [this](const Scene& scene) {
    if (scene.name == SceneNames::Menu) RequestReload();
  });
}

void ItemPictures::RequestReload() {
  for (auto& [subject, picture] : _pictures) picture.texture->RequestReload();
  for (auto& [sign, texture] : _signTextures) texture->RequestReload();
}

Sprite* ItemPictures::SpriteOf(std::string_view icon) {
  const Picture* const picture = PictureOf(icon);
  return picture ? picture->sprite.get() : SignOf(icon);
}

Texture* ItemPictures::TextureOf(std::string_view icon) {
  if (const Picture* const picture = PictureOf(icon)) return picture->texture.get();
  const Sign* const sign = SignOf(icon);
  if (!sign) return nullptr;
  std::unique_ptr<Texture>& texture = _signTextures[sign];
  if (!texture) {
    // Scales the longer side to 320 and keeps the proportions: 200 x 100 becomes 320 x 160.
    const Vec2 size = sign->Size() * (kSignTextureSide / std::max(sign->Size().x, sign->Size().y));
    const int width = RoundToInt(size.x), height = RoundToInt(size.y);
    texture = Texture::Clear(width, height);
    texture->SetName(sign->Name());
    // Refers to the texture itself and not to the map's pointer, so it stays valid when the map
    // grows.
    const auto draw = [sign, &made = *texture] { made.ReplacePixels(sign->ToPixels(made.Width(), made.Height())); };
    texture->SetSource({this, draw});
    texture->RequestReload();
  }
  return texture.get();
}

ItemPictures::Picture* ItemPictures::PictureOf(std::string_view icon) {
  const std::optional<PictureSubject> subject = PictureSubject::Of(icon);
  if (!subject) return nullptr;
  // Background callbacks keep references to this entry, so it must not be moved or erased while
  // work is pending.
  Picture& picture = _pictures[*subject];
  // A texture means that the icon was requested before, so it is not queued a second time, even if
  // its pixels are still missing.
  if (picture.texture) return &picture;
  const int width = subject->width, height = subject->height;
  picture.subject = *subject;
  picture.texture = Texture::Clear(width, height);
  picture.texture->SetName(std::string(icon));
  picture.sprite = Sprite::Make(std::string(icon), picture.texture.get(),
                                {0, 0, static_cast<float>(width), static_cast<float>(height)});
  _waiting.push_back(*subject);
  BeginWork();
  return &picture;
}

void ItemPictures::BeginWork() {
  // Work is attached only while something is unfinished. Each BeginWork needs exactly one Finish,
  // or the handler would stay attached or be removed too early.
  if (++_unfinishedCount == 1) FrameLoop::OnDraw.Add(this, &ItemPictures::Work);
}

void ItemPictures::Work() {
  if (_waiting.empty() || !Renderer::IsOpen()) return;
  Picture& picture = _pictures.at(_waiting.front());
  _waiting.pop_front();
  // An empty file name marks an entry whose file was not looked for yet. A filled one means that
  // reading failed, so the icon must be rendered.
  picture.file.empty() ? ReadFromDisk(picture) : Take(picture);
}

void ItemPictures::ReadFromDisk(Picture& picture) {
  const PictureSubject& subject = picture.subject;
  // The subject decides the folder and the content key the file name. After a change of the key
  // the old file is no longer found, and StorePicture clears it away with the folder.
  picture.file = Format("{0}pictures/{1}/{2}.png", App::DataFolder(),
                        static_cast<uint32_t>(StringHash(subject.ToString())), PictureStudio::ContentKey(subject));
  Read(picture);
}

void ItemPictures::Read(Picture& picture) {
  const auto read = std::make_shared<Pixels>();
  // The task gets copies of subject and file and shares only the pixel buffer with the completion
  // callback, so it does not touch the entry.
  TaskQueue::RunInBackground([read, subject = picture.subject,
                              file = picture.file] { *read = ReadPicture(file, subject.width, subject.height); },
                             {this, [this, read, &picture] {
                                read->empty() ? _waiting.push_back(picture.subject) : Finish(picture, std::move(*read));
                              }});
}

void ItemPictures::Take(Picture& picture) {
  const std::unique_ptr<Texture> large = PictureStudio::RenderLarge(picture.subject);
  // Finishes with the present pixels, so that the count still goes down. Nothing is stored.
  if (!large) return Finish(picture, picture.texture->Pixels());
  ++_renderedCount;
  const auto pixels = std::make_shared<Pixels>(large->Pixels());
  TaskQueue::RunInBackground(
      [pixels, subject = picture.subject, file = picture.file] {
        *pixels = PictureStudio::Halve(*pixels, subject.width * 2);
        StorePicture(file, *Texture::FromPixels(subject.width, subject.height, *pixels));
      },
      {this, [this, pixels, &picture] { Finish(picture, std::move(*pixels)); }});
}

void ItemPictures::Finish(Picture& picture, Pixels pixels) {
  picture.texture->ReplacePixels(std::move(pixels));
  // From now on, a reload counts as new work and starts with the file. Only if that cannot be read
  // is the icon rendered again.
  picture.texture->SetSource({this, [this, &picture] {
                                BeginWork();
                                Read(picture);
                              }});
  if (--_unfinishedCount == 0) FrameLoop::OnDraw.Remove(this, &ItemPictures::Work);
}
