#pragma once
// Beside a column: where what it holds is higher than itself, as a page on a tablet, all of it is shown smaller.

#include "engine/ui/Layout.h"

class RoomFitter : public LayoutGroup {
public:
    void PlaceChildren(int axis) override;

private:
    bool isSmaller = false;
};
