/*
 * Shows, hides and poses weapons held by a fighter seen from outside, where the body's animation
 * does the moving. Attaching parents the model to a hand and then applies the stored local pose,
 * which showing applies again. The two-weapon variant lets the base class handle the right-hand
 * model and forwards the same steps to a second view. That second view lives under the left hand
 * while in use and under this object while pooled.
 */
#include "game/battle/views/items/ThirdLookWeaponViewController.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "game/battle/contracts/ICharacterContainer.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

namespace {

// Walks the tree depth first, so a parent comes before its children in the list. Lowering the name
// makes "Dummy_L" and "DUMMY" match as well.
void CollectDummies(SceneObject& object, std::vector<SceneObject*>& dummies) {
  if (ToLower(object.Name()).find("dummy") != std::string::npos) dummies.push_back(&object);
  for (SceneObject& child : object.Children()) CollectDummies(child, dummies);
}

}  // namespace

int ThirdLookWeaponViewController::GetWeaponLayer() const {
  return LayersHelper::IGNORE_PHYSICS;
}

void ThirdLookWeaponViewController::ShowWeapon(Done onShow) {
  Owner().SetActive(true);
  ApplyTransformVersion();
  onShow();
}

void ThirdLookWeaponViewController::HideWeapon(Done onHide) {
  Owner().SetActive(false);
  onHide();
}

void ThirdLookWeaponViewController::OnAttachToCharacter(const ICharacterContainer& container) {
  Owner().SetParent(IsLeftHandedWeapon ? container.LeftHandContainer() : container.RightHandContainer(), false);
  // The pose is relative to the hand, so it is applied only after the parent has changed.
  ApplyTransformVersion();
  if (constraint) constraint->DeferredInitialization(*container.Root());
}

std::vector<FlowAnimatedBindingData> ThirdLookWeaponViewController::GetAnimationProperties() const {
  std::vector<FlowAnimatedBindingData> properties;
  if (RenderersVisible) properties = RenderersVisible->GetProperties();
  // Inserting at the front keeps the constraint's property first even when renderer properties
  // were already collected.
  if (constraint) properties.insert(properties.begin(), constraint->GetProperty());
  return properties;
}

std::vector<SceneObject*> ThirdLookWeaponViewController::GetAnimationTransforms() const {
  std::vector<SceneObject*> dummies;
  CollectDummies(Owner(), dummies);
  return dummies;
}

void ThirdLookWeaponViewController::ApplyTransformVersion() {
  Owner().SetLocalPosition(thirdLookTransformVersion.position);
  Owner().SetLocalRotation(thirdLookTransformVersion.rotation);
}

void ThirdLookWeaponViewController::Inspect() {
  Log::Error("[ThidLookWeaponViewController.Inspect] Method isn't implemented!");
}

void ThirdLookWeaponViewController::PlayDropSound() const {
  if (dropWeaponAudioSource) dropWeaponAudioSource->Play();
}

ENGINE_DESCRIBE(ThirdLookWeaponViewController) {
  using Self = ThirdLookWeaponViewController;
  is.Base<BaseWeaponViewController>();
  is.Fields<&Self::thirdLookTransformVersion, &Self::IsLeftHandedWeapon, &Self::dropWeaponAudioSource,
            &Self::constraint, &Self::RenderersVisible>();
}

ENGINE_DESCRIBE(ThirdLookWeaponWithShieldViewController) {
  is.Base<ThirdLookWeaponViewController>();
}

ENGINE_DESCRIBE(TopDownWeaponViewController) {
  is.Base<ThirdLookWeaponViewController>();
  is.Fields<&TopDownWeaponViewController::BoltToShotRatio, &TopDownWeaponViewController::BoltToReloadRatio>();
}

// --- One weapon in each hand

bool DoubleHandedWeaponViewController::VisualState() const {
  // The pair counts as visible only if both hands are.
  return ThirdLookWeaponViewController::VisualState() && _leftHandView->VisualState();
}

void DoubleHandedWeaponViewController::SetVisualState(bool isSeen) {
  ThirdLookWeaponViewController::SetVisualState(isSeen);
  _leftHandView->SetVisualState(isSeen);
}

void DoubleHandedWeaponViewController::ShowWeapon(Done onShow) {
  ThirdLookWeaponViewController::ShowWeapon(std::move(onShow));
  // The left hand gets an empty callback, so `onShow` runs once, from the base call above.
  _leftHandView->ShowWeapon({});
}

void DoubleHandedWeaponViewController::HideWeapon(Done onHide) {
  // `onHide` is copied here, not moved, because the left hand needs it again below. A caller that
  // waits for both hands must expect two calls.
  ThirdLookWeaponViewController::HideWeapon(onHide);
  _leftHandView->HideWeapon(onHide);
}

void DoubleHandedWeaponViewController::OnAttachToCharacter(const ICharacterContainer& container) {
  ThirdLookWeaponViewController::OnAttachToCharacter(container);
  _leftHandView->Owner().SetParent(container.LeftHandContainer());
  _leftHandView->ApplyTransformVersion();
}

// The left weapon hangs under the character's hand, so it has to come back under this object
// before pooling. Otherwise it would stay with the character while the right one leaves. Its local
// pose is cleared here and set again by the next OnAttachToCharacter.
void DoubleHandedWeaponViewController::AddToPool() {
  _leftHandView->HideWeapon({});
  _leftHandView->Owner().SetParent(&Owner());
  _leftHandView->Owner().SetLocalPosition({});
  _leftHandView->Owner().SetLocalRotation({});
  ThirdLookWeaponViewController::AddToPool();
}

ENGINE_DESCRIBE(DoubleHandedWeaponViewController) {
  is.Base<ThirdLookWeaponViewController>();
  is.Fields<&DoubleHandedWeaponViewController::_leftHandView>();
}
