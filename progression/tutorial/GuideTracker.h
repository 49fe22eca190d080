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

// For steps that can be skipped. Only the interface has it.
Command GuideRecordCommand(const std::string& guideId, bool isSkip);
