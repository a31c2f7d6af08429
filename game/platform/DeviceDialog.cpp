/*
 * Fills a dialog from a template with a question, and passes the index of the chosen button to the
 * asker's callback. Both a described button press and the back key go through Answer, which ends
 * the dialog.
 */
#include "game/platform/DeviceDialog.h"

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(DeviceDialog) {
  is.Fields<&DeviceDialog::_title, &DeviceDialog::_text, &DeviceDialog::_buttons>();
  is.Methods<&DeviceDialog::Answer>();
}

void DeviceDialog::Show(const LocalQuestion& question, const Callback<int>& answer) {
  SceneObject& object = *Templates::Instantiate("Misc/DeviceDialog");
  SceneObject::KeepAcrossScenes(object);
  auto& dialog = *object.GetComponent<DeviceDialog>();
  dialog._title->SetText(question.title);
  dialog._text->SetText(question.text);
  dialog._answer = answer;
  // Indices start at 0, so with two buttons, the back key answers 1.
  dialog._lastButton = static_cast<int>(question.buttons.size()) - 1;
  for (size_t i = 0; i < dialog._buttons.size(); ++i) {
    SceneObject& button = dialog._buttons[i]->Owner();
    button.SetActive(i < question.buttons.size());
    if (button.IsActiveSelf()) Templates::FindPart(button, "Label")->GetComponent<Text>()->SetText(question.buttons[i]);
  }
}

void DeviceDialog::Answer(int button) {
  // The callback moves to a local variable, so the call below does not need a member of the
  // destroyed dialog.
  const Callback<int> answer = std::exchange(_answer, nullptr);
  SceneObject::Destroy(&Owner());
  answer(button);
}

bool DeviceDialog::OnBack() {
  Answer(_lastButton);
  return true;
}
