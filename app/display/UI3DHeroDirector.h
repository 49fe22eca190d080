#pragma once
// Switches a hero's model on UI screens between its animations.

#include "engine/anim/Timeline.h"
#include "engine/assets/Template.h"

enum class UI3DHeroTimelineEventType { NONE = 0, JUMP = 1, SELECT = 2 };
ENUM_NAMES(UI3DHeroTimelineEventType, NONE, JUMP, SELECT)

class UI3DHeroDirector : public Component {
public:
    // What follows a timeline.
    struct EventInfo {
        std::string timelineName;
        UI3DHeroTimelineEventType type = UI3DHeroTimelineEventType::NONE;
        std::string param1, param2;  // the next one, or the two to choose from
        int32_t behavior = 0;        // the percentage for the first
        void ListFields(Fields& f) {
            f("timeline", timelineName)("type", type)("param1", param1)("param2", param2)("behavior", behavior);
        }
    };

    bool isAutoPlay = true;
    bool UseNew3DConfig = false;  // lit by the display case's new lights
    std::string currentAnimName;

    // Whether the sounds of timelines that start from now on are silent.
    static void SetMuted(bool muted);

    void StartPlay(const std::string& animName) { Switch(animName); }
    void Switch(const std::string& animName);  // an unknown one: the first
    void EventSwitch();                        // to the one that follows
    void Play() { mDirector->Play(); }
    void pause() { mDirector->Pause(); }
    void Stop() { mDirector->Stop(); }
    void Resume() { mDirector->Resume(); }

    void OnStart() override;
    void ListFields(Fields& f) override;

private:
    bool CanPlay() const;
    Ptr<Timeline> FindTimeline(const std::string& name) const;

    Ref<TimelinePlayer> mDirector;
    std::vector<Ref<Timeline>> mTimelines;
    std::vector<EventInfo> mFollowers;
    Ref<Template> mBackground;
};

// A cue in a timeline, at which the director starts the next one.
class UI3DHeroPlayableAsset final : public TimelineCue {
public:
    void OnBegin(Ptr<TimelinePlayer> player) override;
};
