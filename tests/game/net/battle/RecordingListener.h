#pragma once

#include "engine/net/Message.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/battle/FightRecords.h"
#include "game/net/battle/RoomRecords.h"

// A listener with a handler for every record. Stores the text form of each record received.
class RecordingListener : public BattleListener {
 public:
  RecordingListener() : BattleListener(engine::PeerProtocol::Udp) {
#define BATTLE_EVENT(Name, Record) Hear(Name);
#define BATTLE_RESPONSE(Name, Record) Hear(Name);
#include "game/net/battle/FightMessages.inl"
    Hear(OnJoinRoomEvent);
    Hear(OnJoinRoomAsSpectatorEvent);
    Hear(OnReconnectRoomEvent);
    Hear(OnMakeSquadEvent);
    OnGetUsersRoomIDResponse.Add(this, [this](const auto& record, battle::ReturnCode) { Keep(record); });
    OnGameModeUniqueOperationResponse.Add(this, [this](const auto* record) {
      if (record) Keep(*record);
    });
    OnNotificationEvent.Add(this, [this](const engine::Dictionary& table) { heard.push_back(table.ToString()); });
  }

  // Handles a message in the form in which the peer receives it, but without its checksum. Throws WireError if it is
  // damaged.
  void Take(std::string_view message) {
    engine::MessageReader reader(message);
    const auto kind = reader.Number<engine::MessageKind>();
    const auto code = reader.Number<uint8_t>();
    if (kind == engine::MessageKind::Event) return OnEvent({code, reader.Parameters()});
    OnOperationResponse({code, reader.Number<int16_t>(), reader.Any().As<std::string>(), reader.Parameters()});
  }

  std::vector<std::string> heard;

 private:
  template <class Record>
  void Hear(engine::Event<const Record&>& event) {
    event.Add(this, &RecordingListener::Keep<Record>);
  }
  template <class Record>
  void Keep(const Record& record) {
    if constexpr (std::is_polymorphic_v<Record>) {
      static const auto classes = engine::ClassInfo::All();
      for (const engine::ClassInfo* type : classes) {
        if (type->Type() == typeid(record)) heard.push_back(DescribeText(*type, dynamic_cast<const void*>(&record)));
      }
    } else {
      heard.push_back(engine::DescribeText(record));
    }
  }
};
