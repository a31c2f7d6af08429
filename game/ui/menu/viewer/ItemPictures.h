#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/core/singletons/Singleton.h"
#include "game/ui/menu/viewer/PictureSubject.h"

// Supplies the pictures of the catalogue that have no file, to whoever asks the loader of ItemIcons. What has a model
// is seen in the studio; cards, logos, medals and flags are the signs of their names.
//
// A model's picture is handed out at once, clear, and fills in some frames later: from the data folder, or else from
// the studio, which takes one in a frame. Without a graphics driver it stays clear. Most pictures leave their memory to
// a battle, and are back with the menu.
class ItemPictures : public Singleton<ItemPictures> {
 public:
  ItemPictures();

  // Null for a name that it does not know.
  engine::Sprite* SpriteOf(std::string_view icon);
  engine::Texture* TextureOf(std::string_view icon);

  bool IsBusy() const { return _unfinishedCount > 0; }
  int TakenCount() const { return _takenCount; }  // in the studio, since the game began

 private:
  struct Picture {
    PictureSubject subject;
    std::unique_ptr<engine::Texture> texture;
    std::unique_ptr<engine::Sprite> sprite;
    std::string file;  // known once it has been looked for
  };

  Picture* PictureOf(std::string_view icon);
  void Work();
  void LookOnDisk(Picture& picture);
  void Read(Picture& picture);
  void BeginWork();
  void BringBack();
  void Take(Picture& picture);
  void Finish(Picture& picture, std::vector<uint32_t> pixels);

  std::map<PictureSubject, Picture> _pictures;  // none is ever removed
  std::map<const engine::Sprite*, std::unique_ptr<engine::Texture>> _signTextures;
  std::deque<PictureSubject> _waiting;
  int _unfinishedCount = 0, _takenCount = 0;
};
