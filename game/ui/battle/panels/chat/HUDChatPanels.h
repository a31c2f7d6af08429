#pragma once

#include "engine/base/Event.h"
#include "engine/ui/List.h"

namespace engine {
class LocalisedText;
class Toggle;
}  // namespace engine

// Base of the panels beside the radar, for touch screens. A panel is active while its toggle is on, and closes when a
// popup opens.
class HUDChatPanelBase : public engine::Component {
 public:
  void Init();  // called by the owner, because OnCreate only runs when the panel is first opened
  bool IsChatOpened() const { return Owner().IsActiveSelf(); }
  void ResetView();  // closes the panel
  engine::Event<> OnToggled;

  static void Describe(engine::ClassBuilder<HUDChatPanelBase>& is);

 private:
  engine::Ref<engine::Toggle> _openChatBtn;
};

// The panel with a BattleChatView.
class HUDChatPanelV2 : public HUDChatPanelBase {
 public:
  static void Describe(engine::ClassBuilder<HUDChatPanelV2>& is);
};

// The button of one quick message.
class HUDChatSamplesPanelItemV2 : public engine::Component {
 public:
  void Fill(std::string_view term);
  const std::string& SampleTerm() const;
  void InitCallbacks(engine::Callback<HUDChatSamplesPanelItemV2&> handler) { _onClickedHandler = std::move(handler); }
  void OnSampleClicked() { _onClickedHandler(*this); }

  static void Describe(engine::ClassBuilder<HUDChatSamplesPanelItemV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _locLabel;
  engine::Callback<HUDChatSamplesPanelItemV2&> _onClickedHandler;
};

// The panel with the quick messages. They are sent in the sender's language.
class HUDChatSamplesPanelV2 : public HUDChatPanelBase {
 public:
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<HUDChatSamplesPanelV2>& is);

 private:
  void OnSampleItemsHasBeenClicked(HUDChatSamplesPanelItemV2& item);

  engine::ListOf<HUDChatSamplesPanelItemV2> _grid;
};
