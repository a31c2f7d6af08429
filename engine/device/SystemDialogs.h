#pragma once

#include <string>

#include "engine/device/Service.h"

namespace engine {

// What the player allows the game to do on the device. The names of permissions are those of phones, for
// example "android.permission.POST_NOTIFICATIONS".
class Permissions : public Service<Permissions> {
 public:
  virtual bool IsGranted(const std::string& permission) const;
  // Whether to explain the permission before asking, because the player has refused it once.
  virtual bool ShouldExplain(const std::string& permission) const;
  virtual void Request(const std::string& permission, Answer<> done);  // fails if the player refuses
};

// The device's own dialogs, for messages that the game's screens cannot show.
class NativePopups : public Service<NativePopups> {
 public:
  virtual void ShowMessage(const std::string& title, const std::string& text, const std::string& button, Answer<> done);
  virtual void Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no,
                   Answer<bool> done);
  virtual bool Toast(const std::string& text, float seconds);
};

// The device's on-screen keyboard with its own text field. With a physical keyboard, the game's input fields receive
// the text directly.
class ScreenKeyboard : public Service<ScreenKeyboard> {
 public:
  enum class Keys { All, Numbers, Phone, Email, WebAddress };
  // Lets the player edit the text, which `done` then receives. The outcome is a failure if the player closes the
  // keyboard without confirming.
  virtual void Open(const std::string& text, const std::string& placeholder, Keys keys, bool isMultiline,
                    Answer<std::string> done);
  virtual bool IsShown() const { return false; }
};

ENGINE_ENUM(ConsentError, int32_t, INTERNAL_ERROR = 1, INTERNET_ERROR = 2, INVALID_OPERATION = 3, TIME_OUT = 4);
enum class ConsentStep { Request, Form };

// The form in which the player agrees to personalised adverts.
class ConsentForm : public Service<ConsentForm> {
 public:
  // Shows the form if it is required. After an error, `done` also receives the step that has failed.
  virtual void Show(Answer<ConsentStep> done);
  virtual bool Reset();  // forgets the player's consent; returns false if the device has no such form
};

// Asks the player to rate the game, with the store's own dialog.
class ReviewPrompt : public Service<ReviewPrompt> {
 public:
  virtual void Show(Answer<> done);
};

}  // namespace engine
