/*
 * Keeps a list of parts, kept or replaced, that follow each other without gaps; places behind the
 * last are shifted by the difference in length.
 */
#include "ui/richtext/PlaceMap.h"

void PlaceMap::Add(size_t unitsBefore, size_t unitsAfter, bool kept) {
    const bool goesOn = kept && !mParts.empty() && mParts.back().kept;
    if (!goesOn) mParts.push_back({mEndBefore, mEndAfter, 0, 0, kept});
    mParts.back().unitsBefore += static_cast<int>(unitsBefore);
    mParts.back().unitsAfter += static_cast<int>(unitsAfter);
    mEndBefore += static_cast<int>(unitsBefore);
    mEndAfter += static_cast<int>(unitsAfter);
}

int PlaceMap::After(int place) const {
    // Inside a replaced part the result is its start: if the two units at 1 became 28, After(2) is
    // 1 and After(3) is 29.
    for (const Part& part : mParts)
        if (place < part.before + part.unitsBefore) return part.after + (part.kept ? place - part.before : 0);
    return place - mEndBefore + mEndAfter;
}

int PlaceMap::Before(int place) const {
    for (const Part& part : mParts) {
        // Tested first, so that the start of a replacement leads to the start of what it replaced,
        // not behind it.
        if (place == part.after) return part.before;
        if (place < part.after + part.unitsAfter)
            return part.before + (part.kept ? place - part.after : part.unitsBefore);
    }
    return place - mEndAfter + mEndBefore;
}
