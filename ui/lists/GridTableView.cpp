/*
 * Lays several items side by side on lines that TableView handles as if each were one cell.
 * OnRebuildSize fixes the items per line, their width and the offset between them; the other
 * methods use that mPerLine to turn items into lines and back. mCellsByLine holds a shown line's
 * cells from ShowCellAtIndex until HideCellAtIndex.
 */
#include "ui/lists/GridTableView.h"

#include <algorithm>

namespace {

constexpr float phoneWidth = 640;

}  // namespace

void GridTableView::OnRebuildSize() {
    // At least 1, since getCellCount and the index lookups divide by it.
    mPerLine = std::max(1, mRowOrColumn);
    Vector2 unit = mAdapter->GetViewSizeForIndex(0);
    const float space = mRowOrColumnSpace * 0.5f;
    const bool isOnTablet = IsVertical() && getViewportSize().x > phoneWidth && !mIsBoard && unit.x > 0;
    if (isOnTablet) unit.x = FillLine(unit.x, space);
    if (isOnTablet || mItemWidth > 0) mItemWidth = unit.x;  // a folded phone's items get their own width again
    mCellOffset = IsVertical() ? Vector2{unit.x + space, 0} : Vector2{0, -unit.y - space};
}

// A tablet's pages are wider than a phone's: there, a line has as many more items as fit, and these share its width.
float GridTableView::FillLine(float width, float space) {
    // n items need only n - 1 gaps, so one gap is added to the width. With 840, items of 100 and
    // no gap, 8 fit, and 20 items get 105 each; if there are only 6, the line takes 6 of 140.
    const float room = getViewportSize().x + space;
    const int fits = static_cast<int>(room / (width + space));
    mPerLine = std::max(mPerLine, std::min(fits, TableView::getCellCount()));
    return room / static_cast<float>(mPerLine) - space;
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

void GridTableView::ShowCellAtIndex(int line, Ptr<Node> leader) {
    const std::vector<Ref<Node>> cells = CellsFor(line, leader);
    // Taken from mPerLine, not from the cells there are, so a short last line keeps its columns:
    // at 4 a line, 100 wide, its two items stand at -150 and -50.
    const float middle = static_cast<float>(mPerLine - 1) * 0.5f;
    for (size_t i = 0; i < cells.size(); ++i) {
        if (mItemWidth > 0) cells[i]->SetWidth(mItemWidth);
        BindCell(line * mPerLine + static_cast<int>(i), cells[i]);
        PlaceCell(cells[i], _offsetFromIndex(line) + mCellOffset * (static_cast<float>(i) - middle));
    }
}

// A copy, as binding an item may give the list another adapter. A line that stays in view may have gained or lost
// items.
std::vector<Ref<Node>> GridTableView::CellsFor(int line, Ptr<Node> leader) {
    std::vector<Ref<Node>>& cells = mCellsByLine[line];
    const int first = line * mPerLine;
    const size_t count = std::min(mPerLine, mAdapter->GetCount() - first);
    if (cells.empty()) cells.push_back(leader);
    while (cells.size() > count) {
        UnbindCell(first + static_cast<int>(cells.size()) - 1, cells.back());
        putInCache(cells.back());
        cells.pop_back();
    }
    while (cells.size() < count) {
        const Ref<Node> cell = takeByCache();
        if (!cell) break;
        cells.push_back(cell);
    }
    return cells;
}

void GridTableView::HideCellAtIndex(int line, Ptr<Node>) {
    // The leader is among these cells, so it needs no handling of its own.
    auto cells = mCellsByLine.extract(line);
    if (cells.empty()) return;
    for (size_t i = 0; i < cells.mapped().size(); ++i)
        TableView::HideCellAtIndex(line * mPerLine + static_cast<int>(i), cells.mapped()[i]);
}

void GridTableView::ListFields(Fields& f) {
    TableView::ListFields(f);
    f("rowOrColumn", mRowOrColumn)("rowOrColumnSpace", mRowOrColumnSpace)("isBoard", mIsBoard);
}
