#pragma once

#include <string_view>

// Players who exist only in the gallery, with the whole catalogue and two kits.
namespace SamplePlayer {

inline constexpr std::string_view kNewcomer =
    R"({"u_id":7,"un":"Ranger_07","lvl":2,"exp":{"cur":340,"min":100,"max":500},"vcur":1500,"rcur":20})";
// The longest name and the largest numbers that a screen has to fit.
inline constexpr std::string_view kVeteran =
    R"({"u_id":8,"un":"WWWWWWWWWWWWWWWW","lvl":74,"exp":{"cur":2410000,"min":2300000,"max":2500000},
  "trop":14820,"vcur":12480500,"rcur":128400,"pcur":9400,"pE":2000000000})";

void SignIn(std::string_view player);

}  // namespace SamplePlayer
