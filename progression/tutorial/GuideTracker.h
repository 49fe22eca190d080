#pragma once
// Reports how far a new player has come.

#include <string>

#include "engine/core/Unbuilt.h"

namespace GMNewerDefines {
inline std::string ConvertTdGuideGroupIdToGmNewerDefines(int32_t tDGuideGroupId) { return Unbuilt(); }
}  // namespace GMNewerDefines

namespace GMTrackerHelperNew {
inline void TrackGuide_Progress(const std::string& step) { Unbuilt(); }
inline void TrackGuide_Step(const std::string& step, const std::string& id) { Unbuilt(); }
}  // namespace GMTrackerHelperNew
