#include "ui/richtext/PlaceMap.h"

void PlaceMap::Add(size_t unitsBefore, size_t unitsAfter, bool kept) {
    const bool goesOn = kept && !parts.empty() && parts.back().kept;
    if (!goesOn) parts.push_back({endBefore, endAfter, 0, 0, kept});
    parts.back().unitsBefore += static_cast<int>(unitsBefore);
    parts.back().unitsAfter += static_cast<int>(unitsAfter);
    endBefore += static_cast<int>(unitsBefore);
    endAfter += static_cast<int>(unitsAfter);
}

int PlaceMap::After(int place) const {
    for (const Part& part : parts)
        if (place < part.before + part.unitsBefore) return part.after + (part.kept ? place - part.before : 0);
    return place - endBefore + endAfter;
}

int PlaceMap::Before(int place) const {
    for (const Part& part : parts) {
        if (place == part.after) return part.before;
        if (place < part.after + part.unitsAfter)
            return part.before + (part.kept ? place - part.after : part.unitsBefore);
    }
    return place - endAfter + endBefore;
}
