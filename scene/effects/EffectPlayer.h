#pragma once
// Plays the particles of an effect's template after a while, for a while.

#include "engine/core/Disposable.h"
#include "scene/home/HomeBuildingInfo.h"

class ParticleSystem;

class EffectPlayer : public Component {
public:
    float Delay = 0;
    float Duration = -1;  // 0: it plays nothing; below: without end
    bool AutomaticMatchingOfSize = false;
    std::vector<Vector3> EffectScales;  // of the node, for each size of building

    Callback<> OnDurationEnd;  // never, if it plays nothing or without end: then whoever plays it stops it

    void Play(HomeBuildingSize buildingSize);
    void Stop();

    void OnDestroy() override { timer.Dispose(); }
    void ListFields(Fields& f) override {
        f("delay", Delay)("duration", Duration)("automaticMatchingOfSize", AutomaticMatchingOfSize)("effectScales",
                                                                                                    EffectScales);
    }

private:
    Ptr<ParticleSystem> Particles() const;
    void Begin();
    void End();

    Disposable timer;
};
