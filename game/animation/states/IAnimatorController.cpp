/*
 * Forwards the controller interface to the state machine that Machine() returns. The functions ask
 * for the machine anew on each call and test it first, so an implementation may create, replace or
 * drop it between calls. Nothing is stored here: a command given while there is no machine is
 * lost, not applied later.
 */
#include "game/animation/states/IAnimatorController.h"

#include "engine/animation/StateMachine.h"

using namespace engine;

AnimatorController* IAnimatorController::runtimeAnimatorController() const {
  return Machine() ? Machine()->Controller() : nullptr;
}
// Returns 0 both for a machine whose speed is 0 and for a missing machine, so use IsValid to tell
// the two apart.
float IAnimatorController::speed() const {
  return Machine() ? Machine()->speed : 0;
}
void IAnimatorController::SetSpeed(float speed) {
  if (Machine()) Machine()->speed = speed;
}
// An empty `normalizedTime` is passed on as it is and not replaced by 0, because 0 would be an
// explicit start time, while empty lets a playing state go on.
void IAnimatorController::Play(Name state, int layer, std::optional<float> normalizedTime) {
  if (Machine()) Machine()->Play(state, layer, normalizedTime);
}
void IAnimatorController::CrossFade(Name state, float duration, int layer, float offset) {
  if (Machine()) Machine()->CrossFade(state, duration, layer, offset);
}
void IAnimatorController::CrossFadeInFixedTime(Name state, float duration, int layer, float offset) {
  if (Machine()) Machine()->CrossFadeInFixedTime(state, duration, layer, offset);
}
void IAnimatorController::SetStateTime(Name state, int layer, float normalizedTime) {
  if (Machine()) Machine()->SetStateTime(state, layer, normalizedTime);
}
AnimatorStateInfo IAnimatorController::GetCurrentAnimatorStateInfo(int layerIndex) const {
  return Machine() ? Machine()->CurrentState(layerIndex) : AnimatorStateInfo();
}
AnimatorStateInfo IAnimatorController::GetNextAnimatorStateInfo(int layerIndex) const {
  return Machine() ? Machine()->NextState(layerIndex) : AnimatorStateInfo();
}
// The span does not own the clip infos; copy what must outlive the machine's current state.
std::span<const AnimatorClipInfo> IAnimatorController::GetCurrentAnimatorClipInfo(int layerIndex) const {
  return Machine() ? Machine()->CurrentClips(layerIndex) : std::span<const AnimatorClipInfo>();
}
std::span<const AnimatorClipInfo> IAnimatorController::GetNextAnimatorClipInfo(int layerIndex) const {
  return Machine() ? Machine()->NextClips(layerIndex) : std::span<const AnimatorClipInfo>();
}
AnimatorTransitionInfo IAnimatorController::GetAnimatorTransitionInfo(int layerIndex) const {
  return Machine() ? Machine()->CurrentTransition(layerIndex) : AnimatorTransitionInfo();
}
bool IAnimatorController::IsInTransition(int layerIndex) const {
  return Machine() && Machine()->IsInTransition(layerIndex);
}
// The 0 for a missing machine makes HasLayer false for every index: HasLayer(0) then tests 0 < 0.
int IAnimatorController::GetLayerCount() const {
  return Machine() ? Machine()->LayerCount() : 0;
}
std::string_view IAnimatorController::GetLayerName(int layerIndex) const {
  return Machine() ? Machine()->LayerName(layerIndex) : std::string_view();
}
float IAnimatorController::GetLayerWeight(int layerIndex) const {
  return Machine() ? Machine()->LayerWeight(layerIndex) : 0;
}
void IAnimatorController::SetLayerWeight(int layerIndex, float weight) {
  if (Machine()) Machine()->SetLayerWeight(layerIndex, weight);
}
bool IAnimatorController::ContainParam(Name parameter, AnimatorParameterType type) const {
  return Machine() && Machine()->HasParameter(parameter, type);
}
float IAnimatorController::GetFloat(Name parameter) const {
  return Machine() ? Machine()->GetFloat(parameter) : 0;
}
void IAnimatorController::SetFloat(Name parameter, float value) {
  if (Machine()) Machine()->SetFloat(parameter, value);
}
void IAnimatorController::SetInteger(Name parameter, int value) {
  if (Machine()) Machine()->SetInteger(parameter, value);
}
bool IAnimatorController::GetBool(Name parameter) const {
  return Machine() && Machine()->GetBool(parameter);
}
// SetTrigger and ResetTrigger also end here, with true and false, so triggers reach the machine as
// bool parameters.
void IAnimatorController::SetBool(Name parameter, bool value) {
  if (Machine()) Machine()->SetBool(parameter, value);
}
// Stricter than the test in the other functions: a machine without a controller is not valid, yet
// commands and queries are still forwarded to it.
bool IAnimatorController::IsValid() const {
  return Machine() && Machine()->Controller();
}
