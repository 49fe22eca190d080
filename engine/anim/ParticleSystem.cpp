/*
 * Emits particles over a system's duration, ages them and picks the picture each one shows. Play
 * starts the time, below 0 while the start is delayed. Each Advance first moves and removes the
 * living particles, then emits for the stretch of time just passed, in two parts where a loop
 * wraps around. What is random about a particle is drawn once in Add or derived from its seed, so
 * it stays the same from step to step.
 */
#include "engine/anim/ParticleSystem.h"

#include "engine/core/Random.h"

namespace {
// Of one system, whatever its template says.
constexpr int32_t mostParticles = 100'000, mostTiles = 1000;
}  // namespace

float ParticleValue::At(float time, float mix) const {
    switch (Kind) {
        case ParticleValueKind::Constant: return High;
        case ParticleValueKind::Curve: return HighCurve.At(time);
        case ParticleValueKind::TwoCurves: return Lerp(LowCurve.At(time), HighCurve.At(time), mix);
        case ParticleValueKind::TwoConstants: return Lerp(Low, High, mix);
    }
    return 0;
}

// Of so many frames.
int ParticleSheet::FrameOf(const Particle& particle, int count) const {
    const float age = particle.Lifetime > 0 ? 1 - particle.Remaining / particle.Lifetime : 0;
    const float mix = static_cast<float>(particle.Seed % 100) / 100;  // coarser than in Age: it only picks a frame
    // A share of 1 would give the frame after the last: of 4 frames it makes 4, held at 3.
    const auto frames = [count](float share) { return std::clamp(static_cast<int>(share * count), 0, count - 1); };
    // With 2 cycles an age of 0.75 is 1.5 rounds, so half way through: frame 2 of 4. The start
    // frame shifts that, and the remainder wraps it around.
    return (frames(Frame.At(std::fmod(age * Cycles, 1.0f), mix)) + frames(StartFrame.At(0, mix))) % count;
}

Rect ParticleSheet::TileAt(int column, int row) const {
    const float width = 1.0f / TilesX, height = 1.0f / TilesY;
    return {column * width, row * height, width, height};
}

Rect ParticleSheet::TileOf(const Particle& particle) const {
    Rect tile;
    if (!Sprites.empty()) {
        const Ref<Sprite>& sprite = Sprites[FrameOf(particle, static_cast<int>(Sprites.size()))];
        const Vector4 uv = sprite ? sprite->OuterUv() : Vector4();
        tile = {uv.x, uv.y, uv.z - uv.x, uv.w - uv.y};
    } else if (Rows == SheetRows::SingleRow) {
        tile = TileAt(FrameOf(particle, TilesX), RandomRow ? static_cast<int>(particle.Seed % TilesY) : Row);
    } else {
        const int frame = FrameOf(particle, TilesY * TilesX);
        // Frames run along the rows: on a sheet 4 tiles wide, frame 5 is column 1 of row 1.
        tile = TileAt(frame % TilesX, frame / TilesX);
    }
    if (FlipU) tile = {tile.XMax(), tile.y, -tile.width, tile.height};
    if (FlipV) tile = {tile.x, tile.YMax(), tile.width, -tile.height};
    return tile;
}

Vector2 ParticleSheet::Shape() const {
    if (!Enabled || Sprites.empty() || !Sprites[0]) return {1, 1};
    const Vector2 size = Sprites[0]->Size();
    // The longer side becomes 1: a sprite of 64 by 32 gives 1 by 0.5.
    return size / std::max(size.x, size.y);
}

void ParticleSystem::ListFields(Fields& f) {
    f("duration", Duration)("startDelay", StartDelay)("loop", Loop)("playOnAwake", PlayOnAwake)("inWorld", InWorld);
    f("maxParticles", MaxParticles)("rate", Rate)("bursts", Bursts)("lifetime", Lifetime)("speed", Speed)("size", Size);
    f("rotation", Rotation)("spin", Spin)("color", Shade)("colorOverLife", ShadeOverLife)("sizeOverLife", SizeOverLife);
    f("gravity", Gravity)("radius", Radius)("angle", Angle)("sheet", Sheet);
}

void ParticleSystem::OnEnable() {
    Animated::OnEnable();
    MaxParticles = std::min(MaxParticles, mostParticles);
    // At least 1, because TileAt divides by both and TileOf takes a remainder by TilesY.
    Sheet.TilesX = std::clamp(Sheet.TilesX, 1, mostTiles);
    Sheet.TilesY = std::clamp(Sheet.TilesY, 1, mostTiles);
    if (PlayOnAwake) Play(/*withChildren=*/false);  // its children begin by themselves
}

void ParticleSystem::OnDisable() {
    Animated::OnDisable();
    emitting = false;
    particles.clear();
}

void ParticleSystem::Play(bool withChildren) {
    if (withChildren)
        for (const Ref<ParticleSystem>& each : GetNode()->GetAllBelow<ParticleSystem>())
            each->Play(/*withChildren=*/false);
    // A system that is already emitting goes on from where it is instead of starting over.
    if (emitting || !IsOn()) return;
    emitting = true;
    time = -StartDelay;
    owed = 0;
}

void ParticleSystem::Stop(bool withChildren) {
    if (withChildren)
        for (const Ref<ParticleSystem>& each : GetNode()->GetAllBelow<ParticleSystem>())
            each->Stop(/*withChildren=*/false);
    emitting = false;
}

void ParticleSystem::Advance(double seconds) {
    Vector3 fall(0, Gravity * -9.81f * static_cast<float>(seconds));
    // Particles kept in the node's own space need the world's downward pull turned into that
    // space, or they would fall sideways under a rotated node.
    if (Gravity != 0 && !InWorld) fall = GetNode()->Rotation().Inverse() * fall;
    for (Particle& each : particles) {
        each.Velocity += fall;
        Age(each, static_cast<float>(seconds));
    }
    // Done before the check for emitting, so the last ones still die after a Stop, and before
    // Emit, so their places are free under MaxParticles.
    std::erase_if(particles, [](const Particle& each) { return each.Remaining <= 0; });
    if (!emitting) return;
    double from = time;
    time += seconds;
    Emit(std::max(from, 0.0), std::min<double>(time, Duration));
    if (time < Duration) return;
    // A loop without a duration ends here, which also keeps the fmod below from dividing by 0.
    emitting = Loop && Duration > 0;
    if (!emitting) return;
    // With a duration of 0.5, a step from 0.49 to 0.515 emits for 0.49 to 0.5 above and for 0 to
    // 0.015 here.
    time = std::fmod(time, Duration);
    Emit(0, time);
}

void ParticleSystem::Emit(double from, double to) {
    if (to < from) return;  // the start is still delayed
    // Parts of a particle are carried over: at a rate of 30, steps of 0.025 seconds owe 0.75, then
    // 1.5, which adds one and keeps 0.5. The cap bounds the loop after a long step or at a huge
    // rate.
    owed = std::min(owed + (to - from) * Rate, MaxParticles + 1.0);
    for (; owed >= 1; owed -= 1) Add();
    for (const ParticleBurst& burst : Bursts)
        if (burst.Time >= from && burst.Time < to)
            for (int i = 0; i < std::min(burst.Count, MaxParticles); ++i) Add();
}

void ParticleSystem::Add() {
    if (static_cast<int>(particles.size()) >= MaxParticles) return;
    auto mix = [] { return Random::Range(0.0f, 1.0f); };
    float moment = Duration > 0 ? static_cast<float>(std::clamp(time / Duration, 0.0, 1.0)) : 0;
    Particle particle;
    particle.Seed = static_cast<uint32_t>(Random::Next());
    particle.Lifetime = particle.Remaining = Lifetime.At(moment, mix());
    particle.StartSize = Size.At(moment, mix());
    particle.Rotation = Rotation.At(moment, mix());
    particle.StartShade = Shade;
    // Tilted away from forward first, then turned around the forward axis, which fills a cone.
    Vector3 direction = Quaternion::Euler(0, 0, Random::Range(0.0f, 360.0f)) *
                        (Quaternion::Euler(Random::Range(0.0f, Angle), 0, 0) * Vector3::Forward);
    // The cube root spreads them evenly through the ball: half the radius holds an eighth of the
    // volume, and a draw of 0.125 gives just that half.
    Vector3 position = Quaternion::Euler(Random::Range(0.0f, 360.0f), Random::Range(0.0f, 360.0f), 0) *
                       Vector3(0, 0, Radius * std::cbrt(mix()));
    particle.Velocity = direction * Speed.At(moment, mix());
    particle.Position = position;
    // Converted once, at birth, so a node that moves on leaves its particles behind.
    if (InWorld) {
        particle.Position = GetNode()->WorldPoint(position);
        particle.Velocity = GetNode()->Rotation() * particle.Velocity;
    }
    // Ages it by nothing, just to set the size and colour it is first seen with.
    Age(particle, 0);
    particles.push_back(particle);
}

void ParticleSystem::Age(Particle& particle, float seconds) const {
    particle.Remaining -= seconds;
    particle.Position += particle.Velocity * seconds;
    float age = particle.Lifetime > 0 ? std::clamp(1 - particle.Remaining / particle.Lifetime, 0.0f, 1.0f) : 1;
    // The same seed gives the same place between the bounds at every step; a new draw would make
    // it flicker.
    float mix = static_cast<float>(particle.Seed % 1000) / 1000;
    particle.Rotation += Spin.At(age, mix) * seconds;
    // Taken from the size at birth, not the current one, or the factor would pile up step by step.
    particle.Size = particle.StartSize * SizeOverLife.At(age, mix);
    particle.Shade = particle.StartShade * ShadeAt(age);
}

Color ParticleSystem::ShadeAt(float age) const {
    if (ShadeOverLife.empty()) return {};  // white: its own colour stays
    size_t i = 0;
    while (i + 1 < ShadeOverLife.size() && ShadeOverLife[i].Time < age) ++i;
    // The points around this age: with points at 0, 0.5 and 1, an age of 0.75 lies half way
    // between the last two. Up to the first point both are the same one, so the span is 0 and its
    // colour holds.
    const ParticleColor &previous = ShadeOverLife[i > 0 ? i - 1 : 0], &next = ShadeOverLife[i];
    const float span = next.Time - previous.Time;
    return Lerp(previous.Shade, next.Shade, span > 0 ? (age - previous.Time) / span : 1);
}
