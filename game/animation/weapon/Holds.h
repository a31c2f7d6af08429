#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder knows how each item is held, and derives from that what its name needs: controllers and data.

// How the weapons are held whose system names begin alike.
struct Hold {
  std::string weapons;   // the beginning; empty fits all
  std::string style;     // the file of clips, in Animations/Fighter/ and in Animations/Arms/
  std::string ownStyle;  // where the player's own arms carry it in another way: its controller in Animations/FirstLook/
  std::string view;      // the class of its first-look view
  bool isBlade = false;
  bool needsBolt = false;       // after each shot
  bool reloadsByShell = false;  // one cartridge after the other
  bool isFlamer = false;
  float kick = 0;                     // how hard a shot throws it in the player's own hands: 0..1
  std::string cases = "Cases";        // what it throws out, in templates/Effects/; empty for a revolver or a launcher
  std::string magazine = "Magazine";  // how its sounds in Sounds/Weapons/ begin: "MagazineOut", "MagazineIn"
  const std::string& ArmsStyle() const { return ownStyle.empty() ? style : ownStyle; }
  static void Describe(engine::ClassBuilder<Hold>& is);
};

// What a killstreak is called with.
struct CallingDevice {
  std::string killstreak;                              // system name
  std::string model = "Tablet";                        // in Models/Devices/
  std::string style = "Tablet";                        // the file of clips, and the controllers
  std::string view = "RadarKillStreakViewController";  // the class of its first-look view
  bool isInRightHand = false;
  static void Describe(engine::ClassBuilder<CallingDevice>& is);
};

// The file Animations/Holds.
class Holds : public engine::Asset {
 public:
  // The first row that fits; without one, a rifle's.
  static const Hold& Of(std::string_view systemName);
  // Has worker threads read how the player's own arms move with this weapon, which is too slow for a frame of the
  // battle. Then its template "firstlook/..." can be built.
  static void PreloadArms(std::string_view systemName, engine::Callback<> done = {});
  static const CallingDevice& DeviceOf(std::string_view killstreak);  // without a row, the tablet

  std::vector<Hold> rows;
  std::vector<CallingDevice> devices;
  static void Describe(engine::ClassBuilder<Holds>& is);
};
