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
  if (_view) return;
  _view = PersonModelLoader::LoadBombFirstLook("BombInBombGameMode", HandsContainer.Get(), LayersHelper::WEAPON_CAMERA);
  if (!_view) return;
  for (BaseStateHandler* handler : _view->GetComponent<Animator>()->Behaviours<BaseStateHandler>()) {
    if (handler->StateName == "Away") handler->Subscribe(this, &FirstLookBombController::OnAwayState);
  }
  _view->SetActive(false);
}

void FirstLookBombController::OnSetProcessor() {
  if (isPlanting) LoadView();
  if (_view) _view->SetActive(isPlanting);
}

// With nothing to put away they are free at once.
void FirstLookBombController::OnChangeProcessor(Callback<> completeChangeProcessor) {
  if (!_view || !_view->IsActiveSelf()) return completeChangeProcessor();
  _onHidden = std::move(completeChangeProcessor);
  if (_view->IsActive()) _view->GetComponent<Animator>()->SetTrigger("BombHide");
}

// No clip plays while the cameras of his hands are off, as they are in the gun plane.
void FirstLookBombController::OnFrame() {
  if (_onHidden && !_view->IsActive()) OnAwayState(StateEventType::End);
}

void FirstLookBombController::OnAwayState(StateEventType type) {
  if (type != StateEventType::End || !_view) return;
  _view->SetActive(false);
  std::exchange(_onHidden, {})();
}

void FirstLookBombController::Abort() {
  _onHidden = {};
  if (_view) _view->SetActive(false);
}

void FirstLookBombController::AddWearSlots(std::vector<WearSlotsControler*>& arms) const {
  if (auto* const wear = _view ? _view->GetComponent<WearSlotsControler>() : nullptr) arms.push_back(wear);
}
