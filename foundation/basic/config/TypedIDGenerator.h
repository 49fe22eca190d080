#pragma once
// Numbers for generated things, counted for each type.

#include "engine/core/LiveObjects.h"
#include "engine/core/Slot.h"

template <class T>
class TypedIDGenerator {
public:
    static int64_t NextID() { return ++mCurrentID->value; }
    static std::string Name() { return TypeName<T>(); }

private:
    struct Start {
        int64_t value = 1;
    };
    static inline Slot<Start> mCurrentID;
};
