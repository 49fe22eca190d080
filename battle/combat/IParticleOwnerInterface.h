#pragma once
// Owns particles, which end when it dies.
class IParticleOwnerInterface {
public:
    virtual ~IParticleOwnerInterface() = default;
    virtual bool IsOwnerDead() const = 0;
};
