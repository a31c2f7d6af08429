#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/core/singletons/Singleton.h"
#include "game/ui/menu/viewer/PictureSubject.h"

// Creates the icons of catalogue items, for the asset loader of ItemIcons. Icons of items with a model are rendered in
// PictureStudio. Cards, logos, medals and flags use the vector images with their names.
//
// A rendered icon is returned immediately as a transparent texture, and gets its pixels some frames later: from a file
// in the data folder, or else from the studio, which renders one icon per frame. Without a graphics driver it remains
// transparent. Most icons release their memory during battles, and are loaded again with the menu.
class ItemPictures : public Singleton<ItemPictures> {
 public:
  ItemPictures();

  // These return null if the name is unknown.
  engine::Sprite* SpriteOf(std::string_view icon);
  engine::Texture* TextureOf(std::string_view icon);

  bool IsBusy() const { return _unfinishedCount > 0; }
  int RenderedCount() const { return _renderedCount; }  // icons rendered since the start of the game

 private:
  struct Picture {
    PictureSubject subject;
    std::unique_ptr<engine::Texture> texture;
    std::unique_ptr<engine::Sprite> sprite;
    std::string file;  // path of the stored icon; empty until the icon was searched for
  };

  Picture* PictureOf(std::string_view icon);
  void Work();
  void ReadFromDisk(Picture& picture);
  void Read(Picture& picture);
  void BeginWork();
  void RequestReload();
  void Take(Picture& picture);
  void Finish(Picture& picture, std::vector<uint32_t> pixels);

  std::map<PictureSubject, Picture> _pictures;  // entries are never removed, because callers keep their sprites
  std::map<const engine::Sprite*, std::unique_ptr<engine::Texture>> _signTextures;
  std::deque<PictureSubject> _waiting;
  int _unfinishedCount = 0, _renderedCount = 0;
};
