#pragma once
// A table whose lines hold several items side by side; its adapter knows items only. On a tablet they hold more.

#include "ui/lists/TableView.h"

class GridTableView : public TableView {
public:
    // In a line of a phone's page, from the next RebuildSize on.
    void SetRowOrColumn(int items) { mRowOrColumn = items; }

    void ScrollToCellIndex(int item) override;
    Ptr<Node> GetCellByIndex(int item) override;
    void ListFields(Fields& f) override;

protected:
    int getCellCount() override { return (TableView::getCellCount() + mPerLine - 1) / mPerLine; }
    float RoomForCell() const override;
    void OnRebuildSize() override;
    // The leader is a line's first cell, the only one that TableView knows.
    void ShowCellAtIndex(int line, Ptr<Node> leader) override;
    void HideCellAtIndex(int line, Ptr<Node> leader) override;

private:
    float FillLine(float width, float space);  // returns each item's width
    std::vector<Ref<Node>> CellsFor(int line, Ptr<Node> leader);

    int mRowOrColumn = 4, mPerLine = 4;                  // as set, and as laid out
    float mRowOrColumnSpace = 0;                         // twice the gap between two items: so templates give it
    bool mIsBoard = false;                               // its items have their places, also on a tablet
    float mItemWidth = 0;                                // 0: their own
    Vector2 mCellOffset;                                 // from one item of a line to the next
    std::map<int, std::vector<Ref<Node>>> mCellsByLine;  // the items of each shown line
};
