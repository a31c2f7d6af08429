#pragma once

#include <array>

#include "engine/base/Event.h"
#include "game/battle/views/wear/AccessoryModels.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "game/core/types/BattleTeam.h"

namespace engine {
class Visual;
}

// What a body wears in one place.
struct WearSlot {
  SkinWearType type = SkinWearType::None;
  bool isOn = false;
  engine::Ref<MeshSetAsset> meshSet;
  engine::Ref<PaintsAsset> material;
};

// Dresses the ModelInstance of its object. It has a slot for each team's skin and one for gloves, and passes over the
// others. The skin that is switched on gives the model, the gloves give it paints, and with no skin on nothing is seen.
// While that skin's slot is empty, the model stays as it was. Bones, and whatever hangs on them, outlast every change.
class WearSlotsControler : public engine::Component {
 public:
  virtual void CleanSlots();
  void CleanSlot(SkinWearType type);
  void SetSlotState(SkinWearType type, bool isOn);
  void SetSlotsState(bool isOn);
  std::string sidePaints;  // over all others, from the next change on
  // The one team's skin on, and the other's off.
  void SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam);

  // Null changes nothing.
  void ApplyMaterial(SkinWearType type, PaintsAsset* material);
  void ApplyMaterialForAll(PaintsAsset* material) { ApplyMaterial(_wearSlots.front().type, material); }  // the first
  void ApplyMesh(SkinWearType type, MeshSetAsset* meshSet);
  void RemoveMesh(SkinWearType type);

  // What he wears over all of it for a while: a suit, or a disguise, which has only paints. An empty one takes it off.
  struct Costume {
    std::string model, paints;
    bool operator==(const Costume&) const = default;
  };
  void SetCostume(Costume costume);
  const Costume& Worn() const { return _costume; }

  // The body has another model, or other paints, and so other materials.
  engine::Event<> OnModelChanged;

  static void Describe(engine::ClassBuilder<WearSlotsControler>& is);

 protected:
  // The model's own visuals, without what hangs on it.
  std::vector<engine::Visual*> Visuals() const;
  virtual void FinishModel() {}

 private:
  WearSlot* Find(SkinWearType type);
  void Refresh();
  void Wear(const WearSlot& skin);

  Costume _costume;
  std::array<WearSlot, 3> _wearSlots{
      {{SkinWearType::Shirts, true}, {SkinWearType::Pants, false}, {SkinWearType::Gloves, true}}};
};

// On the arms of what the local player holds.
class FirstLookWearController : public WearSlotsControler {
 public:
  static void Describe(engine::ClassBuilder<FirstLookWearController>& is);
};

// On a whole fighter, who also carries accessories on his head and his back.
class ThirdLookWearSlotsControler : public WearSlotsControler {
 public:
  // For whoever builds a template: makes the holders on the model's sockets.
  void InitHolders();

  void CleanSlots() override;  // and destroys the accessories

  // The accessory takes the place of the skin's own goggles and cloth.
  void OLD_AttachHeadSlot(BaseAccessoryModel& model);
  void OLD_DettachHeadSlot(bool destroyPart);
  void AttachHat(BaseAccessoryModel& model);  // in place of the skin's own cap or helmet
  void DetachHat();                           // the hat is left to its owner
  // Off hides what the head carries without taking it off.
  bool OLD_GetHeadSlotState() const;
  void OLD_SetHeadSlotState(bool isOn);

  void AttachBackpack(BaseAccessoryModel& model) { backPackSlot.Attach(model); }
  void SetBackpackOffset(const engine::Vec3& offset);
  void SetAttachmentState(CCWearType type, bool isShown);

  // In a battle he has a rim of light, so that he stands out in the shade; the spawn's shield makes it pulse.
  bool hasRimLight = false;

  static void Describe(engine::ClassBuilder<ThirdLookWearSlotsControler>& is);

 private:
  void FinishModel() override;
  void ShowOwnFaceGear();

  SkinSlot headSlot, hatSlot, backPackSlot;
};
