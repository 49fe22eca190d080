#pragma once
// Many small short-lived pictures. They live on game time, seen or not. One that nobody has drawn emits nothing and is
// over after half a second.

#include "engine/anim/Animated.h"
#include "engine/anim/AnimationClip.h"
#include "engine/draw/Sprite.h"

// A setting that may change over a lifetime, or lie between two bounds.
enum class ParticleValueKind { Constant = 0, Curve = 1, TwoCurves = 2, TwoConstants = 3 };
ENUM_NAMES(ParticleValueKind, Constant, Curve, TwoCurves, TwoConstants)

struct ParticleValue {
    ParticleValueKind Kind = ParticleValueKind::Constant;
    float Low = 0, High = 0;  // a constant is the high one
    Curve LowCurve, HighCurve;

    ParticleValue(float constant = 0) : High(constant) {}
    float At(float time, float mix) const;  // the share of the lifetime, and where between the bounds
    void ListFields(Fields& f) {
        f("kind", Kind)("low", Low)("high", High)("lowCurve", LowCurve)("highCurve", HighCurve);
    }
};

struct ParticleColor {
    float Time = 0;
    Color Shade;
    void ListFields(Fields& f) { f("time", Time)("color", Shade); }
};

struct ParticleBurst {
    float Time = 0;
    int32_t Count = 1;
    void ListFields(Fields& f) { f("time", Time)("count", Count); }
};

enum class SheetRows { WholeSheet = 0, SingleRow = 1 };
ENUM_NAMES(SheetRows, WholeSheet, SingleRow)

// Frames that a particle shows one after another: sprites, or tiles of its texture.
struct ParticleSheet {
    bool Enabled = false;
    std::vector<Ref<Sprite>> Sprites;
    int32_t TilesX = 1, TilesY = 1;
    SheetRows Rows = SheetRows::WholeSheet;
    bool RandomRow = false;
    int32_t Row = 0;
    ParticleValue Frame, StartFrame;  // as shares of all frames
    float Cycles = 1;
    bool FlipU = false, FlipV = false;
    Rect TileOf(const struct Particle& particle) const;  // in texture coordinates; flipped ones have a size below 0
    Vector2 Shape() const;  // how wide and high a particle of size 1 is: sprites keep their form
    void ListFields(Fields& f) {
        f("enabled", Enabled)("sprites", Sprites)("tilesX", TilesX)("tilesY", TilesY)("rows", Rows)(
            "randomRow", RandomRow)("row", Row)("frame", Frame)("startFrame", StartFrame)("cycles", Cycles)(
            "flipU", FlipU)("flipV", FlipV);
    }

private:
    int FrameOf(const Particle& particle, int count) const;
    Rect TileAt(int column, int row) const;
};

struct Particle {
    Vector3 Position, Velocity;    // seen from the system's node, or in the world
    float Size = 1, Rotation = 0;  // as they are now; degrees, clockwise
    Color Shade;
    float Lifetime = 1, Remaining = 1;
    uint32_t Seed = 0;
    float StartSize = 1;
    Color StartShade;
};

class ParticleSystem : public Animated {
public:
    float Duration = UndrawnLength, StartDelay = 0;
    bool Loop = false, PlayOnAwake = true, InWorld = false;
    int32_t MaxParticles = 1000;
    float Rate = 0;  // particles a second
    std::vector<ParticleBurst> Bursts;
    ParticleValue Lifetime{UndrawnLength}, Speed, Size{1}, Rotation, Spin;  // spin: degrees a second
    Color Shade;
    std::vector<ParticleColor> ShadeOverLife;
    ParticleValue SizeOverLife{1};
    float Gravity = 0;  // 1: that of the Earth
    // They start within this radius and fly out at up to this angle from the node's forward direction, in degrees.
    float Radius = 0, Angle = 25;
    ParticleSheet Sheet;

    void Play(bool withChildren = true);
    void Stop(bool withChildren = true);  // emits no more; those that live finish
    bool IsEmitting() const { return emitting; }
    bool IsPlaying() const { return emitting || !particles.empty(); }
    const std::vector<Particle>& Particles() const { return particles; }

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void Advance(double seconds) override;

private:
    void Emit(double from, double to);
    void Add();
    void Age(Particle& particle, float seconds) const;
    Color ShadeAt(float age) const;  // as a share of the lifetime

    std::vector<Particle> particles;
    double time = 0;  // in seconds of its duration; below 0 the start is delayed
    double owed = 0;  // a part of the next particle
    bool emitting = false;
};
