/*
 * Moves a player through its timeline and carries out what lies in each step. Advance works out
 * the step, Show hands it to every track, and ShowTrack begins the parts that start in it and
 * poses the clips that run. A cue, sound or clip may run code that changes the player, so each
 * level compares changeCount with the value it had before and gives up the step when they differ.
 */
#include "engine/anim/Timeline.h"

#include "engine/sound/AudioSource.h"

bool TimelineTrack::IsAudio() const {
    return std::any_of(Parts.begin(), Parts.end(), [](const TimelinePart& part) { return part.Sound != nullptr; });
}

void TimelinePlayer::ListFields(Fields& f) {
    f("timeline", timeline)("playAutomatically", PlayAutomatically)("onFinished", OnFinished);
}

void TimelinePlayer::OnEnable() {
    Animated::OnEnable();
    if (PlayAutomatically && timeline) Play();
}

void TimelinePlayer::SetTimeline(Ptr<Timeline> newTimeline) {
    timeline = newTimeline;
    poses.clear();
    SetTime(0);
}

void TimelinePlayer::SetTime(double seconds) {
    time = seconds;
    ++changeCount;
}

void TimelinePlayer::Play() {
    if (timeline && time >= timeline->Length) SetTime(0);
    playing = true;
}

void TimelinePlayer::Stop() {
    playing = false;
    SetTime(0);
}

void TimelinePlayer::Advance(double seconds) {
    if (!playing || !timeline) return;
    // Held for the whole step, since a cue may put another timeline on the player.
    Ref<Timeline> current = timeline;
    uint32_t before = changeCount;
    double from = time, to = from + seconds;
    bool ends = to >= current->Length;
    time = ends ? current->Length : to;
    Show(from, time);
    // When a cue has set a time or a timeline, the player already stands where it should, so
    // neither the loop nor the end applies.
    if (!ends || changeCount != before) return;
    if (current->Loop && current->Length > 0) {
        // The rest of the step goes into the next round: at a length of 2, a step from 1.9 to 2.2
        // shows 1.9 to 2 and then 0 to 0.2.
        time = std::fmod(to, current->Length);
        Show(0, time);
        return;
    }
    playing = false;
    OnFinished.Invoke();
}

// Plays what happens between two moments: starts the parts that begin there, and poses the clips.
void TimelinePlayer::Show(double from, double to) {
    Ref<Timeline> current = timeline;
    uint32_t before = changeCount;
    poses.resize(current->Tracks.size());
    for (size_t i = 0; i < current->Tracks.size() && changeCount == before; ++i)
        ShowTrack(current->Tracks[i], i, from, to);
}

namespace {

// A part at 0 begins with the first step that takes time, and so only once.
bool BeginsBetween(const TimelinePart& part, double from, double to) {
    if (part.Start > to) return false;
    // The step's beginning is left out and its end counts, so a part at 0.5 begins in the step
    // from 0 to 0.5 and not again in the one from 0.5 to 1.
    return part.Start > from || (part.Start == 0 && from == 0 && to > 0);
}

}  // namespace

void TimelinePlayer::ShowTrack(const TimelineTrack& track, size_t index, double from, double to) {
    Ptr<Node> node = track.Path.empty() ? GetNode() : GetNode()->Find(track.Path);
    if (!node) return;
    const uint32_t before = changeCount;
    for (const TimelinePart& part : track.Parts) {
        if (BeginsBetween(part, from, to)) Begin(track, part, node);
        if (changeCount != before) return;
        // A clip that ended within the step still counts, so that PoseClip, which limits the time
        // to the part's length, shows its last pose.
        const bool isRunning = part.Start <= to && from <= part.Start + part.Length;
        if (part.Clip && isRunning) PoseClip(part, index, node, to);
        if (changeCount != before) return;
    }
}

void TimelinePlayer::PoseClip(const TimelinePart& part, size_t trackIndex, Ptr<Node> node, double time) {
    ClipPose pose = std::move(poses[trackIndex]);  // the clip may activate something that sets another timeline
    pose.Show(node, part.Clip, std::min<double>(time - part.Start, part.Length));
    // SetTimeline may have emptied the list in the meantime.
    if (trackIndex < poses.size()) poses[trackIndex] = std::move(pose);
}

void TimelinePlayer::Begin(const TimelineTrack& track, const TimelinePart& part, Ptr<Node> node) {
    if (part.Sound && !track.Muted) {
        Ptr<AudioSource> source = node->GetOrAdd<AudioSource>();
        source->Clip = part.Sound;
        source->Play();
    }
    if (part.Cue) part.Cue->OnBegin(this);
}
