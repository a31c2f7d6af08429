#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

class TweenPositionV2;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

struct TopNotice {
  std::string who;   // as players wrote it
  std::string term;  // what he did
  engine::Color tone;
  float seconds = 3;
  engine::Callback<> onAccept;  // without one there is no button for it
};

// A short notice that slides in over whatever window is shown: "Menu/TopNotice". Each takes the place of the one
// before.
class TopNoticeView : public engine::Component {
 public:
  void Show(const TopNotice& notice);
  void HideAtOnce();

  void OnAcceptBtnClicked();
  void OnCancelBtnClicked();
  void OnDisable() override { HideAtOnce(); }
  static void Describe(engine::ClassBuilder<TopNoticeView>& is);

 private:
  engine::Routine Stay(float seconds);
  engine::Routine SlideOut();

  engine::Ref<engine::SceneObject> _container, _applyBtn;
  engine::Ref<TweenPositionV2> _tweenPos;
  engine::Ref<engine::Text> _name;
  engine::Ref<engine::LocalisedText> _msg;
  engine::Ref<engine::Image> _colorSprite, _slider;  // the slider fills while the notice lasts
  engine::Callback<> _onAccept;
};

// Clans that took the player in, or sent him away.
class ClanTopHoverNotificationsManagerV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<ClanTopHoverNotificationsManagerV2>& is);

 private:
  engine::Ref<TopNoticeView> _notificationView;
  engine::Subscriptions _news;
};

// Answers to the player's requests, and private messages while the friends' window is closed.
class FriendsTopHoverNotificationsManagerV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<FriendsTopHoverNotificationsManagerV2>& is);

 private:
  engine::Ref<TopNoticeView> _privateMsgNotification, _inboxRequestNotification;
  engine::Subscriptions _news;
};

// Invitations to squads, and why the player is no longer in his.
class SquadTopHoverNotificationsManagerV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<SquadTopHoverNotificationsManagerV2>& is);

 private:
  engine::Ref<TopNoticeView> _notificationView, _explanationView;
  engine::Subscriptions _news;
};
