// The player's windows to which items and resources lead.
#pragma once

#include <cstdint>

#include "engine/core/Unbuilt.h"

enum class EnumBigBookResType { Hero = 0, Robot = 1, Skin = 2, Air = 3 };

inline void ShowChangePlayerName() { Unbuilt(); }
inline void ShowBigBookCollectView(EnumBigBookResType tab) { Unbuilt(); }
inline void ShowIndividuationView(int32_t decorationId) { Unbuilt(); }  // at that one's category, if it has a row
inline void ShowLordIndividuationView() { Unbuilt(); }
inline void ShowBigBookMainView() { Unbuilt(); }
inline void ShowQuestionnaireView() { Unbuilt(); }
