/*
 * Plays one of a hero's timelines at a time and chains them. Switch starts a timeline and notes
 * its name in currentAnimName; a cue in the timeline calls EventSwitch, which looks up the
 * follower of that name and calls Switch again. The mute flag is shared by all directors.
 */
#include "app/display/UI3DHeroDirector.h"

#include <algorithm>

#include "app/display/DisplayCaseSystem.h"
#include "engine/core/Random.h"
#include "engine/core/Slot.h"
#include "foundation/basic/logging/QNLogger.h"

namespace {
Slot<bool> isMuted;
}  // namespace

void UI3DHeroDirector::SetMuted(bool muted) { *isMuted = muted; }

void UI3DHeroDirector::ListFields(Fields& f) {
    f("director", mDirector)("timelines", mTimelines)("events", mFollowers)("isAutoPlay", isAutoPlay);
    f("useNew3DConfig", UseNew3DConfig)("background", mBackground);
}

void UI3DHeroDirector::OnStart() {
    if (!mBackground) return;
    const Ref<Node> background = mBackground->Clone(GetNode());
    background->SetLayerDeep(DisplayCaseSystem::GetLayer());
    background->SetLocalRotation(Quaternion::Euler(0, 250, 0));  // the templates are made for it
}

bool UI3DHeroDirector::CanPlay() const {
    // A missing director is passed over silently, while an empty list is logged.
    if (!mDirector) return false;
    if (mTimelines.empty()) QNLogger::LogError("There are no timelines");
    return !mTimelines.empty();
}

Ptr<Timeline> UI3DHeroDirector::FindTimeline(const std::string& name) const {
    for (const Ref<Timeline>& each : mTimelines)
        if (each && each->Name() == name) return each;
    return nullptr;
}

void UI3DHeroDirector::Switch(const std::string& animName) {
    if (!CanPlay()) return;
    Ref<Timeline> timeline = FindTimeline(animName);
    if (!timeline) timeline = mTimelines[0];
    if (!timeline) return QNLogger::LogError("No timeline for the animation " + animName);
    // The name of the timeline found, not the one asked for: after a fallback to the first,
    // EventSwitch must look up the follower of what really plays.
    currentAnimName = timeline->Name();
    // Written at each start in both directions, so a track muted earlier sounds again once the
    // flag is off.
    for (TimelineTrack& track : timeline->Tracks)
        if (track.IsAudio()) track.Muted = *isMuted;
    mDirector->SetTimeline(timeline);
    mDirector->Play();
}

void UI3DHeroDirector::EventSwitch() {
    if (!isAutoPlay || !CanPlay()) return;
    // No name is noted until Switch has run, so the first timeline is taken as the one playing.
    if (currentAnimName.empty() && mTimelines[0]) currentAnimName = mTimelines[0]->Name();
    const auto follower = std::find_if(mFollowers.begin(), mFollowers.end(),
                                       [this](const EventInfo& each) { return each.timelineName == currentAnimName; });
    if (follower == mFollowers.end()) return QNLogger::LogError("No such event in the timeline of " + currentAnimName);
    // JUMP takes param1 without a draw. Otherwise, with behavior 30, a draw of 30 gives param1 and
    // 31 gives param2.
    const bool takesFirst =
        follower->type == UI3DHeroTimelineEventType::JUMP || Random::Range(0, 100) <= follower->behavior;
    Switch(takesFirst ? follower->param1 : follower->param2);
}

void UI3DHeroPlayableAsset::OnBegin(Ptr<TimelinePlayer> player) {
    if (Ptr<UI3DHeroDirector> director = player->Get<UI3DHeroDirector>()) director->EventSwitch();
}
