// Whatever arrives in a realtime message is either refused, or a value that can be shown, compared and sent on.
#include <cstdlib>

#include "engine/wire/Encoding.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  Value value;
  try {
    ByteReader reader({data, size});
    value = WireEncoding::Read(reader);
  } catch (const WireError&) {
    return 0;
  }
  value.ToString();
  ByteWriter writer;
  WireEncoding::Write(value, writer);
  ByteReader reader(writer.Bytes());
  if (WireEncoding::Read(reader) != value || reader.Left() > 0) std::abort();
  return 0;
}
