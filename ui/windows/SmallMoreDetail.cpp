/*
 * Turns a configured table into lines of text and shows them as rows. An analyzor reads the table
 * and resolves its language keys and numbers; the view then sets its title and height and hands
 * the lines to the rows. Rows are bound again to other lines, so a binding has to overwrite
 * everything the last one left.
 */
#include "ui/windows/SmallMoreDetail.h"

#include "app/localization/Lang.h"
#include "config/general/ResearchTables.h"
#include "engine/ui/layout/Layout.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/lists/Rows.h"
#include "ui/style/StyledButton.h"

namespace {

// What stands in a cell of the table: a text, a text with a number in it, or a bare number.
std::string TextOf(const IntVec2& pair, bool inPercent) {
    // A second value of -1 marks a plain text, whose key is the first value. This is tested first,
    // so it holds for the special key below as well.
    if (pair.v2 == -1) return Lang::GetString(pair.v1);
    // Here the second value is itself the content, stored as a multiple of the factor. It becomes
    // a float before the division, so decimals survive.
    if (pair.v1 == ScienceConfigLine::SciUpEffKey)
        return Format(inPercent ? "{0}%" : "{0}",
                      static_cast<float>(pair.v2) / ScienceConfigLine::SciUpEffKeyFValueFactor);
    return Lang::GetString(pair.v1, pair.v2);
}

// The first cell is the line's name.
template <class CELLS, class TEXT_OF>
void AddLine(SmallMoreDetailItemDataList& lines, const CELLS& cells, const TEXT_OF& textOf) {
    // No cells, no line. Otherwise cells a, b, c become the name a and the contents b and c.
    if (cells.empty()) return;
    SmallMoreDetailItemData& line = lines.emplace_back();
    line.ItemName = textOf(cells[0]);
    for (size_t i = 1; i < cells.size(); ++i) line.ContentList.push_back(textOf(cells[i]));
}

SmallMoreDetailItemDataList LinesOf(const Information& table, bool inPercent) {
    SmallMoreDetailItemDataList lines;
    // A table with column titles but no lines counts as empty, so no lone title line is made from
    // it.
    if (table.CountLine() < 1) return lines;
    // Column titles are language keys as strings, while the cells below are pairs of numbers,
    // hence the two ways of getting a text.
    AddLine(lines, table.Title, [](std::string_view key) { return Lang::GetString(key); });
    for (const std::vector<IntVec2>& cells : table.Lines)
        AddLine(lines, cells, [&](const IntVec2& pair) { return TextOf(pair, inPercent); });
    return lines;
}

}  // namespace

// ---- lines ----

SmallMoreDetailItemDataList ScienceSmallMoreDetailViewAnalyzor::Analysis() const {
    return LinesOf(mContents, DisplayType != ScienceSmallMoreDetailDisplayType::Number);
}

SmallMoreDetailItemDataList SimpleSmallMoreDetailViewAnalyzor::Analysis() const {
    SmallMoreDetailItemDataList lines = LinesOf(mContents, mShowType != EnumEffShowType::Absolute);
    // The heading goes in front only if there is something below it. It moves the other lines down
    // by one, which also changes which of them are striped.
    if (!lines.empty())
        lines.insert(lines.begin(),
                     {.IsTitle = true, .Title = Format("{0} {1}", mTitle, Lang::GetString(Lang::Details))});
    return lines;
}

// ---- a row ----

void SmallMoreDetailItem::OnBind(Binder& node) {
    node("background", mStripe);
    node("Title", mHeading);
    node("Content", mContent);
    node("Content/content_title", mCaption);
    node("Content/content_content", mCellsPlace);
}

void SmallMoreDetailItem::Binding(const SmallMoreDetailItemData& data, int dataIndex) {
    mStripe->SetActive(!data.IsTitle && dataIndex % 2 == 0);
    mHeading->SetActive(data.IsTitle);
    mContent->SetActive(!data.IsTitle);
    mHeading->SetText(data.Title);
    mCaption->SetText(data.ItemName);
    while (mCells.size() < data.ContentList.size()) AddCell();
    // Runs over all cells, not just those needed now: a row that had five and now needs three must
    // hide the last two.
    for (size_t i = 0; i < mCells.size(); ++i) {
        const bool isUsed = i < data.ContentList.size();
        mCells[i]->SetActive(isUsed);
        if (isUsed) mCells[i]->SetText(data.ContentList[i]);
    }
}

void SmallMoreDetailItem::AddCell() {
    Ref<StyledText> cell = UIControlUtilitys::CreateStyledTextFor(mCellsPlace, "content");
    cell->SetStyle(TextStyleEnum::KEL_Green_W3_Normal_);
    cell->SetAnchor(TextAnchor::MiddleCenter);
    cell->GetNode()->Add<LayoutElement>()->SetPreferredSize(0, 0);  // so that all columns are equally wide
    mCells.push_back(cell);
}

// ---- the table ----

void SmallMoreDetailView::OnBind(Binder& node) {
    node("Title/txt_Title", mAlertTitle);
    node("Content/detail_list", mDetails);
}

void SmallMoreDetailView::SetData(const std::string& title, const SmallMoreDetailItemDataList& dataList) {
    constexpr size_t maxRows = 12;
    constexpr float rowHeight = 54;
    mAlertTitle->SetText(title);
    // Grows with the lines up to twelve: 5 lines give 270, and 12 or more give 648.
    mDetails->Get<LayoutElement>()->SetPreferredSize(1, std::min(dataList.size(), maxRows) * rowHeight);
    ShowRows<SmallMoreDetailItem>(mDetails, dataList);
}
