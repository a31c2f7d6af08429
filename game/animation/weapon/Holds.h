#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder defines how each item is held. From that, it creates the controllers and poses of items that have no
// files of their own.

// How a group of weapons is held. The group is defined by the beginning of the system name.
struct Hold {
  std::string weapons;   // the beginning of the system names; empty: all
  std::string style;     // name of the clip file in Animations/Fighter/ and in Animations/Arms/
  std::string ownStyle;  // controller of the first-person arms in Animations/FirstLook/; empty: `style`
  std::string view;      // class of the first-person view
  bool isBlade = false;
  bool needsBolt = false;       // the bolt is worked after each shot
  bool reloadsByShell = false;  // loads one cartridge at a time
  bool isFlamer = false;
  float kick = 0;  // strength of the recoil in the first-person view, 0 to 1
  // Effect of the ejected cases, in templates/Effects/; empty for a revolver or a launcher.
  std::string cases = "Cases";
  std::string magazine = "Magazine";  // prefix of the sounds in Sounds/Weapons/: "MagazineOut", "MagazineIn"
  const std::string& ArmsStyle() const { return ownStyle.empty() ? style : ownStyle; }
  static void Describe(engine::ClassBuilder<Hold>& is);
};

// The device that the player holds while requesting a killstreak.
struct CallingDevice {
  std::string killstreak;                              // system name
  std::string model = "Tablet";                        // name of the file in Models/Devices/
  std::string style = "Tablet";                        // name of the clip file, and of the controllers
  std::string view = "RadarKillStreakViewController";  // class of the first-person view
  bool isInRightHand = false;
  static void Describe(engine::ClassBuilder<CallingDevice>& is);
};

// The ways of holding all items, as read from the file Animations/Holds.
class Holds : public engine::Asset {
 public:
  // Returns the first entry that matches, or that of a rifle.
  static const Hold& Of(std::string_view systemName);
  // Loads the animations of the player's own arms for this weapon on worker threads, because that takes too long for a
  // frame of the battle. Afterwards, the template "firstlook/..." can be created.
  static void PreloadArms(std::string_view systemName, engine::Callback<> done = {});
  // Returns the tablet if the killstreak has no entry.
  static const CallingDevice& DeviceOf(std::string_view killstreak);

  std::vector<Hold> rows;
  std::vector<CallingDevice> devices;
  static void Describe(engine::ClassBuilder<Holds>& is);
};
