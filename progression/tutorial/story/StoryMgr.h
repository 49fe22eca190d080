#pragma once
// The battle with which the city opens: green against yellow, until a bomber drops three tanks. Its template holds the
// units, by name.

#include "engine/core/Disposable.h"
#include "engine/object/Node.h"

class SoldierActor;
class Template;

class StoryMgr : public Component {
public:
    static Ptr<StoryMgr> Instance();  // none while it isn't loaded

    bool IsPause = false;  // no further step begins. The story pauses by itself until the tanks have landed
    bool IsComplete = false, IsTankLanding = false;
    Callback<> MainStoryAction;     // after the first step; nothing sets it
    Callback<> AirDropStoryAction;  // when the tanks have joined
    Ref<Node> Bullets, Effects;

    void PlayStory();
    void PlayAirdropStory();
    void PlayEffect(Ptr<Template> effect, const Vector3& position, const Quaternion& rotation, double duration);

    void ListFields(Fields& f) override;
    void OnWake() override;

private:
    struct ActorTask;
    struct Step;
    static std::vector<Step> HomeGuideStory();
    Routine PlaySteps();
    Routine PlayAirdrop();
    void PlayActorTask(const ActorTask& task);
    Ptr<SoldierActor> ActorNamed(const std::string& name) const;

    Ref<Template> mBomber, mAirdropTank;
    DisposableGroup mEffectDisposables;
};
