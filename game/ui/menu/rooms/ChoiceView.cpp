#include "game/ui/menu/rooms/ChoiceView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/menu/modes/ModeLook.h"

using namespace engine;

ENGINE_DESCRIBE(ChoiceView) {
  is.Fields<&ChoiceView::_label, &ChoiceView::_selection>();
  is.Methods<&ChoiceView::OnItemClicked>();
}
ENGINE_DESCRIBE(CreateRoomTabModeItemV2) {
  is.Base<ChoiceView>();
  is.Fields<&CreateRoomTabModeItemV2::_icon, &CreateRoomTabModeItemV2::_lockSprite>();
}
ENGINE_DESCRIBE(ServerViewItemV2) {
  is.Base<ChoiceView>();
}

void ChoiceView::Fill(std::string_view caption, bool isSelected, Callback<> onClicked) {
  _label->SetText(caption);
  _selection->SetActive(isSelected);
  _onClicked = std::move(onClicked);
}

void CreateRoomTabModeItemV2::Fill(GameModeType mode, bool isSelected, bool isLocked, Callback<> onClicked) {
  ChoiceView::Fill(EnumName(mode), isSelected, isLocked ? Callback<>() : std::move(onClicked));
  _icon->SetSprite(ModeLook::Icon(mode));
  _lockSprite->SetActive(isLocked);
}

void ServerViewItemV2::Fill(const ServerConfig& server, bool isSelected, Callback<> onClicked) {
  ChoiceView::Fill(TextOf(server), isSelected, std::move(onClicked));
}

std::string ServerViewItemV2::TextOf(const ServerConfig& server) {
  return Format("ID={0}, Host={1}:[{2}/{3}], {4}, Ping={5}", server.ID, server.Host(), server.GetTcpPort(),
                server.GetUdpPort(), server.Region, server.TavroPing);
}
