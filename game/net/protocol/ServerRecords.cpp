/*
 * Lists the fields of a server entry for the generic record code.
 */
#include "game/net/protocol/ServerRecords.h"

ENGINE_DESCRIBE(JSON_SrvItem) {
  is.Fields<&JSON_SrvItem::i, &JSON_SrvItem::t, &JSON_SrvItem::h, &JSON_SrvItem::h6, &JSON_SrvItem::tcp,
            &JSON_SrvItem::udp, &JSON_SrvItem::uP, &JSON_SrvItem::tP>();
}
