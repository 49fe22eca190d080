#include "ui/richtext/PlaceMap.h"

void PlaceMap::Add(size_t unitsBefore, size_t unitsAfter, bool kept) {
    Part part{endBefore, endAfter, static_cast<int>(unitsBefore), static_cast<int>(unitsAfter), kept};
    endBefore += part.unitsBefore;
    endAfter += part.unitsAfter;
    if (unitsBefore || unitsAfter) parts.push_back(part);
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
