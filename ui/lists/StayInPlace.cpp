/*
 * Notes how far the row starts below the top of the view, runs the change, and scrolls until that
 * distance is the same again, as far as the content reaches.
 */
#include "ui/lists/StayInPlace.h"

#include <algorithm>

#include "ui/lists/TableView.h"

void StayInPlace(TableView& list, int row, const Callback<>& change) {
    const float place = list.GetOffsetFromIndex(row).y - list.getContentOffset().y;
    change();
    // Settles pending changes first, so the new heights count.
    const float offset = list.GetOffsetFromIndex(row).y - place;
    const float end = std::max(list.getContentSize().y - list.getViewportSize().y, 0.f);
    list.setContentOffset({0, std::clamp(offset, 0.f, end)});
}
