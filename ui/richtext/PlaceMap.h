#pragma once
// Converts positions in a text to positions in the same text after replacements, and back: a caret is counted in the
// typed text, but drawn in the shown one. Positions count UTF-16 units.

#include <stddef.h>
#include <vector>

class PlaceMap {
public:
    void Keep(size_t units) { Add(units, units, /*kept=*/true); }
    void Replace(size_t units, size_t by) { Add(units, by, /*kept=*/false); }

    int After(int place) const;
    int Before(int place) const;  // for a position inside a replacement: after the replaced text

private:
    struct Part {
        int before, after;  // where it begins, in the text before and after the replacements
        int unitsBefore, unitsAfter;
        bool kept;
    };
    void Add(size_t unitsBefore, size_t unitsAfter, bool kept);

    std::vector<Part> mParts;
    int mEndBefore = 0, mEndAfter = 0;
};
