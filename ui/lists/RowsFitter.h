#pragma once
// On the content of a list in a window that grows with what it shows: the list is as high as its rows, and at most as
// high as its template says. Without rows it keeps that height, for the hint that stands there instead.

#include "engine/object/Component.h"

class RowsFitter : public Component {
public:
    void OnRectChanged() override;

private:
    float mMost = 0;  // the template's height
};
