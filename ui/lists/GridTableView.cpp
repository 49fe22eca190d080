#include "ui/lists/GridTableView.h"

#include <algorithm>

void GridTableView::OnRebuildSize() {
    mPerLine = std::max(1, mRowOrColumn);
    const Vector2 unit = mAdapter->GetViewSizeForIndex(0);
    const float space = mRowOrColumnSpace * 0.5f;
    mCellOffset = IsVertical() ? Vector2{unit.x + space, 0} : Vector2{0, -unit.y - space};
}

float GridTableView::RoomForCell() const {
    return IsVertical() ? getViewportSize().x / mPerLine : getViewportSize().x / 2;
}

void GridTableView::ScrollToCellIndex(int item) {
    Settle();
    TableView::ScrollToCellIndex(item / mPerLine);
}

Ptr<Node> GridTableView::GetCellByIndex(int item) {
    auto line = mCellsByLine.find(item / mPerLine);
    if (item < 0 || line == mCellsByLine.end()) return nullptr;
    const size_t place = item % mPerLine;
    return place < line->second.size() ? Ptr<Node>(line->second[place]) : nullptr;
}

// A line that stays in view may have gained or lost items.
void GridTableView::ShowCellAtIndex(int line, Ptr<Node> leader) {
    std::vector<Ref<Node>>& cells = mCellsByLine[line];
    const int first = line * mPerLine;
    const size_t count = std::min(mPerLine, mAdapter->GetCount() - first);
    if (cells.empty()) cells.push_back(leader);
    for (; cells.size() > count; cells.pop_back()) {
        UnbindCell(first + static_cast<int>(cells.size()) - 1, cells.back());
        putInCache(cells.back());
    }
    while (cells.size() < count) {
        Ref<Node> cell = takeByCache();
        if (!cell) break;
        cells.push_back(cell);
    }
    const float middle = static_cast<float>(mPerLine - 1) * 0.5f;
    const std::vector<Ref<Node>> boundCells = cells;  // a copy, as binding an item may give the list another adapter
    for (size_t i = 0; i < boundCells.size(); ++i) {
        BindCell(first + static_cast<int>(i), boundCells[i]);
        PlaceCell(boundCells[i], _offsetFromIndex(line) + mCellOffset * (static_cast<float>(i) - middle));
    }
}

void GridTableView::HideCellAtIndex(int line, Ptr<Node>) {
    auto cells = mCellsByLine.extract(line);
    if (cells.empty()) return;
    for (size_t i = 0; i < cells.mapped().size(); ++i)
        TableView::HideCellAtIndex(line * mPerLine + static_cast<int>(i), cells.mapped()[i]);
}

void GridTableView::ListFields(Fields& f) {
    TableView::ListFields(f);
    f("rowOrColumn", mRowOrColumn)("rowOrColumnSpace", mRowOrColumnSpace);
}
