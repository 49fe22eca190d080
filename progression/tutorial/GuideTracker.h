#pragma once
// Reports how far a new player has come.

#include <cstdint>
#include <string>

class Command;

namespace GMNewerDefines {
std::string ConvertTdGuideGroupIdToGmNewerDefines(int32_t tDGuideGroupId);
}

namespace GMTrackerHelperNew {
void TrackGuide_Step(const std::string& step, const std::string& id);
inline void TrackGuide_Progress(const std::string& step) { TrackGuide_Step(step, "0"); }
}  // namespace GMTrackerHelperNew

// The same for steps that can be skipped. Nothing calls it.
Command GuideRecordCommand(const std::string& guideId, bool isSkip);
