#pragma once

#include <array>

#include "engine/base/Event.h"
#include "game/battle/views/wear/AccessoryModels.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "game/core/types/BattleTeam.h"

namespace engine {
class Visual;
}

// One slot of a body: a team's skin, or the gloves.
struct WearSlot {
  SkinWearType type = SkinWearType::None;
  bool isOn = false;
  engine::Ref<MeshSetAsset> meshSet;
  engine::Ref<PaintsAsset> material;
};

// Sets the model and the paints of the ModelInstance on its object. It has a slot for each team's skin, and one for
// gloves; other slot types are ignored. The active skin determines the model, and the gloves add their paints. Without
// an active skin, nothing is visible. While the active skin's slot is empty, the model does not change. The bones, and
// objects attached to them, survive every change.
class WearSlotsControler : public engine::Component {
 public:
  virtual void CleanSlots();
  void CleanSlot(SkinWearType type);
  void SetSlotState(SkinWearType type, bool isOn);
  void SetSlotsState(bool isOn);
  // `sidePaints` are applied over the paints of the skin and the gloves, and `suitPaints` to the suit of a killstreak.
  // Both take effect at the next change.
  std::string sidePaints, suitPaints;
  // Shows one team's skin and hides the other's.
  void SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam);

  // Null changes nothing.
  void ApplyMaterial(SkinWearType type, PaintsAsset* material);
  // Changes only the first slot.
  void ApplyMaterialForAll(PaintsAsset* material) { ApplyMaterial(_wearSlots.front().type, material); }
  void ApplyMesh(SkinWearType type, MeshSetAsset* meshSet);
  void RemoveMesh(SkinWearType type);

  // Temporarily replaces the whole appearance: a suit, or a disguise, which has only paints. An empty costume removes
  // it.
  struct Costume {
    std::string model, paints;
    bool operator==(const Costume&) const = default;
  };
  void SetCostume(Costume costume);
  const Costume& Worn() const { return _costume; }

  // The body has another model or other paints, and therefore new materials.
  engine::Event<> OnModelChanged;

  static void Describe(engine::ClassBuilder<WearSlotsControler>& is);

 protected:
  // The visuals of the model itself, without attached objects.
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

// The clothing of the local player's first-person arms. Each item that he can hold has its own pair of arms.
class FirstLookWearController : public WearSlotsControler {
 public:
  static void Describe(engine::ClassBuilder<FirstLookWearController>& is);
};

// The clothing of a fighter whose whole body is visible, including accessories on the head and back.
class ThirdLookWearSlotsControler : public WearSlotsControler {
 public:
  // For code that builds templates. Creates the slots' holders on the model's sockets.
  void InitHolders();

  void CleanSlots() override;  // also destroys the accessories

  // Hides the skin's own goggles and face cover, which the accessory replaces.
  void OLD_AttachHeadSlot(BaseAccessoryModel& model);
  void OLD_DettachHeadSlot(bool destroyPart);
  void AttachHat(BaseAccessoryModel& model);  // hides the skin's own cap or helmet
  void DetachHat();                           // does not destroy the hat
  // Whether accessories on the head are shown. Hiding does not remove them.
  bool OLD_GetHeadSlotState() const;
  void OLD_SetHeadSlotState(bool isOn);

  void AttachBackpack(BaseAccessoryModel& model) { backPackSlot.Attach(model); }
  void SetBackpackOffset(const engine::Vec3& offset);
  void SetAttachmentState(CCWearType type, bool isShown);

  // In a battle, a rim light makes fighters visible in shadows, and pulses during spawn protection.
  bool hasRimLight = false;

  static void Describe(engine::ClassBuilder<ThirdLookWearSlotsControler>& is);

 private:
  void FinishModel() override;
  void ShowOwnFaceGear();

  SkinSlot headSlot, hatSlot, backPackSlot;
};
