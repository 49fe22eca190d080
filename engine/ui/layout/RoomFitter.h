#pragma once
// Scales what doesn't fit.

#include "engine/ui/layout/Layout.h"

// For a page that fills its parent. If the parent is lower than a phone's screen, as on a tablet, the page gets the
// height of a phone and a larger width, and is scaled down to fit. Inside another such page it does nothing.
class PageFitter : public LayoutController {
public:
    float Height = 1036;  // for which pages are made: 1136, less the bar above them

    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;

private:
    bool isSmaller = false;
};

// For rows of fixed cards, or whatever else is made for a phone's width. Where the layout gives its node more, as on a
// tablet's page, the node keeps that width and is scaled up to fill its room, or as far as its height allows.
class WidthFitter : public LayoutController {
public:
    float Width = 608;  // a phone's, less the margins
    float Height = 0;   // that its contents need

    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;

private:
    float room = 0;  // its width before it was scaled
};

// Added to the node of a column: if the contents are higher than the node, all of them are scaled down.
class RoomFitter : public LayoutGroup {
public:
    void PlaceChildren(int axis) override;

private:
    std::vector<Ref<Node>> shrunk;
};
