#pragma once

// With whose death a particle ends.
class IParticleOwnerInterface {
public:
    virtual ~IParticleOwnerInterface() = default;
    virtual bool IsOwnerDead() const = 0;
};
