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
  std::string who;   // a player's or clan's name, unfiltered
  std::string term;  // localisation term of the message
  engine::Color tone;
  float seconds = 3;
  engine::Callback<> onAccept;  // if empty, there is no button to accept
};

// A short notice that slides in above the current window, from the template "Menu/TopNotice". Replaces the previous
// one.
class TopNoticeView : public engine::Component {
 public:
  void Show(const TopNotice& notice);
  void HideAtOnce();

  void OnAcceptBtnClicked();
  void OnCancelBtnClicked();
  void OnDisable() override { HideAtOnce(); }
  static void Describe(engine::ClassBuilder<TopNoticeView>& is);

 private:
  engine::Routine WaitAndSlideOut(float seconds);
  engine::Routine SlideOut();

  engine::Ref<engine::SceneObject> _container, _applyBtn;
  engine::Ref<TweenPositionV2> _tweenPos;
  engine::Ref<engine::Text> _name;
  engine::Ref<engine::LocalisedText> _msg;
  engine::Ref<engine::Image> _colorSprite, _slider;  // the slider shows the elapsed time
  engine::Callback<> _onAccept;
};

// Notices about the player's own clan membership.
class ClanTopHoverNotificationsManagerV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<ClanTopHoverNotificationsManagerV2>& is);

 private:
  engine::Ref<TopNoticeView> _notificationView;
  engine::Subscriptions _news;
};

// Replies to the player's friend requests, and private messages while the friends window is closed.
class FriendsTopHoverNotificationsManagerV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<FriendsTopHoverNotificationsManagerV2>& is);

 private:
  engine::Ref<TopNoticeView> _privateMsgNotification, _inboxRequestNotification;
  engine::Subscriptions _news;
};

// Squad invitations, and the reason why the player lost a squad.
class SquadTopHoverNotificationsManagerV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<SquadTopHoverNotificationsManagerV2>& is);

 private:
  engine::Ref<TopNoticeView> _notificationView, _explanationView;
  engine::Subscriptions _news;
};
