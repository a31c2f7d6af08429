#pragma once

#include <string_view>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// The first scene. New players accept the terms of use and decide about personalised adverts, and the graphics quality
// is set to suit the device. For returning players, the scene ends immediately.
class FirstLoadingPerfomanceManager : public engine::Component {
 public:
  void OnClickAgree();
  void OnClickGDPR_Yes() { AnswerGDPR(true); }
  void OnClickGDPR_No() { AnswerGDPR(false); }
  void OnConfidentialityBtnClicked();
  void OnTermsOfUseBtnClicked();
  void OnCloseTextBtnClicked();
  // For automatic runs: answers open questions with the option that reveals the least data, and skips the tutorial. The
  // player can still play the tutorial later.
  static void UseDefaultAnswers();

  void OnEnable() override;
  void OnStart() override;
  static void Describe(engine::ClassBuilder<FirstLoadingPerfomanceManager>& is);

 private:
  void ShowText(std::string_view titleTerm, std::string_view term);
  void AcceptTerms();
  void AnswerGDPR(bool gdprEnable);
  void CheckGDPRCompete(bool gdprEnable);
  void TryFinish();
  void OnBack();

  engine::Ref<engine::SceneObject> _termsPopup, _adsGDPRPopup, _textPopup;
  engine::Ref<engine::LocalisedText> _textTitle, _text;
  float _textClosedAt = -1;
  // Whether the player has answered the game's own question, and the form of the advert service.
  bool _completeGdpr = false, _completeAdmobGdpr = false;
};
