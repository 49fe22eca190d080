#pragma once
// What has no room is shown smaller.

#include "engine/ui/layout/Layout.h"

// On a page that fills its parent: where that is lower than a phone's screen, as on a tablet, the page is laid out as high
// as there, and as much wider, and shown smaller. What stands in such a page follows it.
class PageFitter : public LayoutController {
public:
    float Height = 1036;  // for which pages are made

    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;

private:
    bool isSmaller = false;
};

// Beside a column: where what it holds is higher than itself, all of it is shown smaller.
class RoomFitter : public LayoutGroup {
public:
    void PlaceChildren(int axis) override;

private:
    bool isSmaller = false;
};
