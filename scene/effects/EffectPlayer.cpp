#include "scene/effects/EffectPlayer.h"

#include "engine/anim/ParticleSystem.h"
#include "engine/time/Timer.h"

void EffectPlayer::Play(HomeBuildingSize buildingSize) {
    if (Duration == 0 || !GetNode()->GetBelow<ParticleSystem>(/*inactiveToo=*/true)) return;
    bool sized = buildingSize != HomeBuildingSize::None && buildingSize != HomeBuildingSize::Max;
    size_t size = static_cast<size_t>(buildingSize);
    if (AutomaticMatchingOfSize && sized && size < EffectScales.size()) GetNode()->SetLocalScale(EffectScales[size]);
    timer = Timer::After(Delay, {this, &EffectPlayer::Begin});
}

void EffectPlayer::Begin() {
    if (Ptr<ParticleSystem> particles = GetNode()->GetBelow<ParticleSystem>(/*inactiveToo=*/true); particles)
        particles->Play();
    if (Duration > 0) timer = Timer::After(Duration, {this, &EffectPlayer::End});
}

void EffectPlayer::End() {
    Stop();
    OnDurationEnd();
}

void EffectPlayer::Stop() {
    timer.Dispose();
    if (Ptr<ParticleSystem> particles = GetNode()->GetBelow<ParticleSystem>(/*inactiveToo=*/true); particles)
        particles->Stop();
}
