#pragma once

#include <string_view>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// The first scene. A newcomer accepts the terms and says whether adverts may be personal, and the picture is set to
// what the device can do; who has been here before passes through.
class FirstLoadingPerfomanceManager : public engine::Component {
 public:
  void OnClickAgree();
  void OnClickGDPR_Yes() { AnswerGDPR(true); }
  void OnClickGDPR_No() { AnswerGDPR(false); }
  void OnConfidentialityBtnClicked();
  void OnTermsOfUseBtnClicked();
  void OnCloseTextBtnClicked();
  // For a run that nobody watches: what is asked, and was not answered earlier, gets the answer that gives least away,
  // and a newcomer is in the menu without the training, which he may still have.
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
  bool _completeGdpr = false, _completeAdmobGdpr = false;  // the game's own question, and the advert service's form
};
