/*
 * Uses the enumerator name of a numeric error code as its localisation term.
 */
#include "game/core/diagnostics/ErrorInfo.h"

std::string ErrorInfoHelper::GetLocalizationTerm(int code) {
  return std::string(engine::EnumName(static_cast<ErrorInfo::CODE>(code)));
}
