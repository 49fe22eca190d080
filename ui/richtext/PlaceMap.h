#pragma once
// Where the places of a text went when parts of it were replaced: a caret counts in what was typed and stands in what is
// shown. Places count UTF-16 units.

#include <stddef.h>
#include <vector>

class PlaceMap {
public:
    void Keep(size_t units) { Add(units, units, /*kept=*/true); }
    void Replace(size_t units, size_t by) { Add(units, by, /*kept=*/false); }

    int After(int place) const;
    int Before(int place) const;  // inside a replacement: behind what it replaced

private:
    struct Part {
        int before, after, unitsBefore, unitsAfter;
        bool kept;
    };
    void Add(size_t unitsBefore, size_t unitsAfter, bool kept);

    std::vector<Part> parts;
    int endBefore = 0, endAfter = 0;
};
