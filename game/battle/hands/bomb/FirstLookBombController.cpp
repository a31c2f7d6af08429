#include "game/battle/hands/bomb/FirstLookBombController.h"

#include "engine/animation/Animator.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

ENGINE_DESCRIBE(FirstLookBombController) {
  is.Fields<&FirstLookBombController::HandsContainer>();
}

void FirstLookBombController::LoadView() {
  Ref<SceneObject>& view = _views[isPlanting];
  if (view) return;
  view = PersonModelLoader::LoadBombFirstLook(isPlanting ? "BombInBombGameMode" : "Defuse", HandsContainer.Get(),
                                              LayersHelper::WEAPON_CAMERA);
  if (!view) return;
  for (BaseStateHandler* handler : view->GetComponent<Animator>()->Behaviours<BaseStateHandler>()) {
    if (handler->StateName == "Away") handler->Subscribe(this, &FirstLookBombController::OnPutAwayAnimation);
  }
  view->SetActive(false);
}

void FirstLookBombController::OnSetProcessor() {
  if (View()) View()->SetActive(true);
}

// Puts the bomb or the cutters away. Without a visible model, the hands are free at once.
void FirstLookBombController::OnChangeProcessor(Callback<> completeChangeProcessor) {
  if (!View() || !View()->IsActiveSelf()) return completeChangeProcessor();
  _onHidden = std::move(completeChangeProcessor);
  if (View()->IsActive()) View()->GetComponent<Animator>()->SetTrigger("BombHide");
}

// Animations stop while the player's cameras are off, for example while the player controls a gun plane. So do not wait
// for the end of the animation then.
void FirstLookBombController::OnFrame() {
  if (_onHidden && (!View() || !View()->IsActive())) OnPutAwayAnimation(StateEventType::End);
}

void FirstLookBombController::OnPutAwayAnimation(StateEventType type) {
  if (type != StateEventType::End) return;
  const Callback<> onHidden = _onHidden;
  Abort();
  onHidden();
}

void FirstLookBombController::Abort() {
  _onHidden = {};
  for (const Ref<SceneObject>& view : _views) {
    if (view) view->SetActive(false);
  }
}

void FirstLookBombController::AddWearSlots(std::vector<WearSlotsControler*>& arms) const {
  for (const Ref<SceneObject>& view : _views) {
    if (auto* const wear = view ? view->GetComponent<WearSlotsControler>() : nullptr) arms.push_back(wear);
  }
}
