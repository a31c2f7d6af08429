/*
 * Copies field values between objects through their class descriptions, which lets components be
 * shown, saved, reset and cloned without code for each type. Saving, loading, resetting and
 * cloning all go through CopyFields, which works on raw instance pointers. Saved values live in
 * one list shared by the whole program; loading removes the entry again, so each save can be
 * restored once.
 */
#include "game/core/tools/ReflectionHelper.h"

#include <algorithm>

#include "engine/base/Format.h"

using namespace engine;

namespace {

struct SavedComponent {
  Ref<Component> of;
  std::unique_ptr<Object> values;
};
std::vector<SavedComponent> savedConfiguration;

// Walks the target's fields and copies those that the source has with the same name and the same
// type. Each pointer must belong to the class passed before it, because fields are located
// relative to it.
void CopyFields(const ClassInfo& fromType, const void* from, const ClassInfo& toType, void* to) {
  for (const FieldInfo& field : toType.Fields()) {
    const FieldInfo* const other = fromType.FindField(field.name);
    if (other && other->type == field.type) field.type->Copy(field.In(to), other->In(from));
  }
}

// The const_cast lets read-only callers share this function; they must not write through the
// result.
void* InstancePointerOf(const Component& component) {
  return component.Class().Instance(const_cast<Component&>(component));
}

}  // namespace

std::string ReflectionHelper::GetInfoAboutComponent(const Component& component) {
  return DescribeText(component.Class(), InstancePointerOf(component));
}

std::string ReflectionHelper::GetInfoAboutAllComponents(const SceneObject& object) {
  std::string text;
  for (const Component* const component : object.GetComponentsInChildren<Component>(true)) {
    text += Format("\n{0}{1}: {2}", component->Owner().Name(), component->IsActiveAndEnabled() ? "" : " (inactive)",
                   GetInfoAboutComponent(*component));
  }
  return text;
}

std::vector<const ClassInfo*> ReflectionHelper::GetAllDerivedTypes(const ClassInfo& type) {
  std::vector<const ClassInfo*> types = ClassInfo::All();
  std::erase_if(types, [&](const ClassInfo* other) { return other == &type || !other->IsA(type); });
  return types;
}

void ReflectionHelper::SaveComponent(Component& component) {
  // Drops entries of components that no longer exist, and the older entry of this one, so a
  // component has at most one entry.
  std::erase_if(savedConfiguration, [&](const SavedComponent& saved) { return !saved.of || saved.of == &component; });
  const ClassInfo& type = component.Class();
  std::unique_ptr<Object> values = type.NewObject();
  CopyFields(type, InstancePointerOf(component), type, type.Instance(*values));
  savedConfiguration.push_back({&component, std::move(values)});
}

void ReflectionHelper::LoadComponent(Component& component) {
  const auto saved = std::ranges::find(savedConfiguration, Ref(&component), &SavedComponent::of);
  if (saved == savedConfiguration.end()) return;
  const ClassInfo& type = component.Class();
  CopyFields(type, type.Instance(*saved->values), type, InstancePointerOf(component));
  savedConfiguration.erase(saved);
}

void ReflectionHelper::ResetComponent(Component& component) {
  // Saving must come first, since the next line overwrites the values that LoadComponent would
  // restore.
  SaveComponent(component);
  CopyFields(component.Class(), component.Class().Defaults(), component.Class(), InstancePointerOf(component));
}

void ReflectionHelper::ResetComponents(SceneObject& object) {
  for (Component* const component : object.GetComponentsInChildren<Component>()) ResetComponent(*component);
}

void ReflectionHelper::CopyComponent(const Component& from, Component& to) {
  CopyFields(from.Class(), InstancePointerOf(from), to.Class(), InstancePointerOf(to));
}

Component& ReflectionHelper::CopyComponent(const Component& source, SceneObject& destination) {
  Component& copy = *destination.AddComponent(source.Class());
  CopyComponent(source, copy);
  return copy;
}
