#pragma once

#include "engine/scene/SceneObject.h"

enum class UrlType : int32_t;

namespace engine {
class LocalisedText;
}

// Lets the player request the deletion of the account. It is deleted some days later, and the request can be withdrawn
// until then.
class PlayerDeletePanel : public engine::Component {
 public:
  void Fill();
  void OnDeleteAccount();
  void OnCancelDeleteAccount();
  void Confirm();
  void CancelDeleteAccount();

  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<PlayerDeletePanel>& is);

 private:
  void DeleteAccount();
  void Send(UrlType url, const char* noticeTerm);

  engine::Ref<engine::SceneObject> _deletePanel, _willbeDeletePanel;
  engine::Ref<engine::LocalisedText> _timeLeft;
};
