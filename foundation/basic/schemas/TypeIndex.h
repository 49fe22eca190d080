#pragma once
// One number for each type, the same for the whole run. Only the game's thread may ask: the counter isn't guarded.

#include <cstdint>

inline int32_t NextTypeIndex() {
    static int32_t last = 0;
    return ++last;
}

template <class T>
struct TypeIndex {
    static int32_t Type_Index() {
        static const int32_t index = NextTypeIndex();
        return index;
    }
};
