#include "progression/tutorial/GuideTracker.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "net/Command.h"

std::string GMNewerDefines::ConvertTdGuideGroupIdToGmNewerDefines(int32_t tDGuideGroupId) {
    // Only the server's statistics use these names. A new group belongs here once they count it as a beginner's, too.
    constexpr int32_t beginnersGroups[] = {0, 1, 2, 6, 7, 18, 19, 21, 22, 23, 25, 27};
    return (std::ranges::count(beginnersGroups, tDGuideGroupId) ? "" : "NotInNewer_") +
           Format("TD_Guide_{0}", tDGuideGroupId);
}

void GMTrackerHelperNew::TrackGuide_Step(const std::string& step, const std::string& id) {
    if (!step.empty() && !id.empty()) Command("stat.tt").PutUtfString("step", step).PutUtfString("id", id).Send();
}

Command GuideRecordCommand(const std::string& guideId, bool isSkip) {
    Command command("stat.tt");
    command.PutUtfString("id", guideId);
    if (isSkip) command.PutUtfString("isSkip", "1");
    return command;
}
