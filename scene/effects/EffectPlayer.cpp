/*
 * Starts and stops the particles below its node with a single timer. Play arms it with the delay,
 * Begin arms it again with a positive duration, and End stops the particles before it reports.
 * Stop drops whichever wait is pending.
 */
#include "scene/effects/EffectPlayer.h"

#include "engine/anim/ParticleSystem.h"
#include "engine/time/Timer.h"

Ptr<ParticleSystem> EffectPlayer::Particles() const {
    return GetNode()->GetBelow<ParticleSystem>(/*inactiveToo=*/true);
}

void EffectPlayer::Play(HomeBuildingSize buildingSize) {
    if (Duration == 0 || !Particles()) return;
    const bool hasSize = buildingSize != HomeBuildingSize::None && buildingSize != HomeBuildingSize::Max;
    const auto size = static_cast<size_t>(buildingSize);
    // None, Max and sizes beyond the list leave the node's scale as it was.
    if (AutomaticMatchingOfSize && hasSize && size < EffectScales.size()) GetNode()->SetLocalScale(EffectScales[size]);
    timer = Timer::After(Delay, {this, &EffectPlayer::Begin});
}

void EffectPlayer::Begin() {
    if (Ptr<ParticleSystem> particles = Particles()) particles->Play();
    if (Duration > 0) timer = Timer::After(Duration, {this, &EffectPlayer::End});
}

void EffectPlayer::End() {
    Stop();
    OnDurationEnd();
}

void EffectPlayer::Stop() {
    timer.Dispose();
    if (Ptr<ParticleSystem> particles = Particles()) particles->Stop();
}
