#pragma once

#include <string>

#include "engine/device/Service.h"

namespace engine {

// What the player allows the game to do on the device. Permissions have the phones' names:
// "android.permission.POST_NOTIFICATIONS".
class Permissions : public Service<Permissions> {
 public:
  virtual bool IsGranted(const std::string& permission) const;
  virtual bool ShouldExplain(const std::string& permission) const;     // before asking: the player has refused once
  virtual void Request(const std::string& permission, Answer<> done);  // fails when the player refuses
};

// The device's own dialogs, for what must be said when the game's screens cannot say it.
class NativePopups : public Service<NativePopups> {
 public:
  virtual void ShowMessage(const std::string& title, const std::string& text, const std::string& button, Answer<> done);
  virtual void Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no,
                   Answer<bool> done);
  virtual bool Toast(const std::string& text, float seconds);
};

// The keyboard that the device shows on its screen, with a text field of its own. Where there is a real one, the game's
// input fields take what is typed.
class ScreenKeyboard : public Service<ScreenKeyboard> {
 public:
  enum class Keys { All, Numbers, Phone, Email, WebAddress };
  // Answers with the text; the outcome fails when the player closes the keyboard without it.
  virtual void Open(const std::string& text, const std::string& placeholder, Keys keys, bool isMultiline,
                    Answer<std::string> done);
  virtual bool IsShown() const { return false; }
};

ENGINE_ENUM(ConsentError, int32_t, INTERNAL_ERROR = 1, INTERNET_ERROR = 2, INVALID_OPERATION = 3, TIME_OUT = 4);
enum class ConsentStep { Request, Form };

// The form by which the player agrees to personal advertising.
class ConsentForm : public Service<ConsentForm> {
 public:
  // Asks whether the form is due, and shows it then. The answer names the step that it came to.
  virtual void Show(Answer<ConsentStep> done);
  virtual bool Reset();  // forgets what the player agreed to
};

// Asks the player to rate the game, in the store's own dialog.
class ReviewPrompt : public Service<ReviewPrompt> {
 public:
  virtual void Show(Answer<> done);
};

}  // namespace engine
