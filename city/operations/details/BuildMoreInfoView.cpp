/*
 * Lists what a building offers level by level: a table of values, then privileges, then the texts
 * about rebuilding. ShowMoreInfoView sets the titles, collects the rows in display order in one
 * RowList and hands it over at the end. The level table takes two passes, because a column's width
 * depends on the texts of the whole table: LevelTableOf makes the texts, then AddLevelRows
 * measures them and adds the rows. Client switches and the building's level decide how much is
 * shown.
 */
#include "city/operations/details/BuildMoreInfoView.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingUtils.h"
#include "city/operations/BuildFocusView.h"
#include "city/operations/details/DetailHandlers.h"
#include "config/general/ResearchTables.h"
#include "engine/text/Parse.h"
#include "engine/ui/layout/Layout.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"

namespace {

using TableEntry = BuildOperationDetailHandler::PriviligeStrAnalysisRet;
constexpr float headingHeight = 88, entryLineHeight = 28, entryMargin = 16;
constexpr size_t roomyColumns = 6, lettersOfLine = 48;  // longer texts of an entry take a second line
constexpr int32_t narrowFontSize = 20;
constexpr int32_t showsExpansionFrom = 25;  // applies while PayPressureSwitch is on

// Columns are wide enough for their longest word, so that no word is broken.
void WidenColumns(std::vector<float>& shares, const std::vector<std::string>& texts) {
    // Shares grow but don't shrink, so a row with fewer texts leaves the further columns as they
    // were.
    shares.resize(std::max(shares.size(), texts.size()));
    // The text "Max. storage" asks for a share of 8: seven for "storage" and one as a gap.
    for (size_t column = 0; column < texts.size(); ++column)
        for (std::string_view word : Split(texts[column], ' '))
            shares[column] = std::max(shares[column], static_cast<float>(word.size() + 1));
}

// One value in a level row. Its text is public because BuildMoreInfoDetailItem::Binding sets the
// content and font size from outside.
class BuildMoreInfoDetailItemCell : public UIItem {
public:
    Ref<StyledText> mContent;

private:
    void OnBind(Binder& node) override { node("content", mContent); }
};

class BuildMoreInfoTitleItem : public UIItem {
public:
    void Binding(const std::string& content) { mContent->SetText(content); }

private:
    void OnBind(Binder& node) override { node("background/content", mContent); }

    Ref<StyledText> mContent;
};

// One entry of a text table. The first has index 0 and so gets a stripe.
class BuildMoreInfoOtherItem : public UIItem {
public:
    void SetItemInfo(const TableEntry& entry, int32_t index) {
        mTitle->SetText(entry.title);
        mContent->SetText(entry.content);
        mStripe->SetActive(index % 2 == 0);
    }

private:
    void OnBind(Binder& node) override {
        node("Stripe", mStripe);
        node("title", mTitle);
        node("content", mContent);
    }

    Ref<Node> mStripe;
    Ref<StyledText> mTitle, mContent;
};

// A cell has the key of a text, and the value for its placeholder.
std::string CellText(EnumBuildingType type, size_t column, IntVec2 cell) {
    constexpr int32_t noValue = -1, noText = 10;           // only live tables may have cells with noText
    constexpr size_t sandArenaRates = 2, prisonTimes = 1;  // columns
    // Must come before the formats below, which would print the -1 as a number.
    if (cell.v2 == noValue) return cell.v1 == noText ? "" : Lang::GetString(cell.v1);
    // Here the value stands without the key's text: 15 becomes "15%".
    if (cell.v1 == ScienceConfigLine::SciUpEffKey) return Format("{0}%", cell.v2);
    // The table holds hundredths of a percent: 1250 becomes "12.50%".
    if (type == EnumBuildingType::SAND_ARENA && column == sandArenaRates) return Format("{0:N2}%", cell.v2 / 100.0);
    const bool isTime = type == EnumBuildingType::HERO_PRISON && column == prisonTimes;
    return Lang::GetString(cell.v1,
                           isTime ? TimeHelper::GetFullTimeStringBySeconds(cell.v2) : Format("{0:N0}", cell.v2));
}

// The heading, and a row for each level that has values.
std::vector<BuildMoreInfoDetailItem::Row> LevelTableOf(const BuildingModel& model, int32_t lines) {
    using BuildingConstDefines::ExpandBaseLv;
    const Information& table = model.Config->Information;
    // Starts with one row for the heading, whose IsOwn stays false.
    std::vector<BuildMoreInfoDetailItem::Row> all(1);
    for (std::string_view key : table.Title) all[0].Texts.push_back(Lang::GetString(key));
    for (int32_t index = 0; index < lines; ++index) {
        // A level without values gets no row, but the index still counts it, so the row at index 4
        // is for level 5 whatever was skipped before.
        if (table.Lines[index].empty()) continue;
        auto& row = all.emplace_back(BuildMoreInfoDetailItem::Row{.Index = index, .IsOwn = model.Level == index + 1});
        // The number of texts so far is the column of the next cell, which CellText needs for its
        // special columns.
        for (IntVec2 cell : table.Lines[index]) row.Texts.push_back(CellText(model.Type, row.Texts.size(), cell));
        row.Texts.resize(std::max(row.Texts.size(), table.Title.size()));  // cells without a text may be left out
        // Replaces the title from the table. The first row concerned is the level after
        // ExpandBaseLv, as the index is one less than the level.
        if (index >= ExpandBaseLv) row.Texts[0] = BuildingUtils::GetEntireBuildLevelDisplayText(index + 1);
    }
    return all;
}

void AddLevelRows(RowList& rows, const BuildingModel& model, bool allLevels) {
    const int32_t known = model.Config->Information.CountLine();
    // Also keeps LevelTableOf within the table, since it reads Lines up to this number unchecked.
    const int32_t lines = allLevels ? known : std::min(known, BuildingConstDefines::ExpandBaseLv);
    if (lines == 0) return;
    std::vector<BuildMoreInfoDetailItem::Row> all = LevelTableOf(model, lines);
    std::vector<float> shares;
    for (const auto& row : all) WidenColumns(shares, row.Texts);
    // A second loop, because the shares are final only after the last row was measured. With the
    // same shares in each row the columns line up. The row must be a reference here, or its
    // address would never match the heading's.
    for (auto& row : all) {
        row.Shares = shares;
        rows.Add<BuildMoreInfoDetailItem>(row).Height(&row == &all[0] ? headingHeight : 0);
    }
}

void AddTextTable(RowList& rows, int32_t title, const std::string& info) {
    if (info.empty()) return;
    rows.Add<BuildMoreInfoTitleItem>(Lang::GetString(title));
    int32_t index = 0;
    for (const TableEntry& entry : BuildOperationDetailHandler::AnalyseOtherInfoStr(info)) {
        size_t lines = 0;
        // Estimates the wrapped lines: 100 characters give 1 + 100 / 48 = 3. With a second line of
        // 10 characters that makes 4, and a height of 4 * 28 + 16 = 128.
        for (std::string_view line : Split(entry.content, '\n')) lines += 1 + line.size() / lettersOfLine;
        // The lambda copies the entry and index, so the row can still be filled once this loop and
        // its list are gone.
        rows.Add<BuildMoreInfoOtherItem>([entry, index](BuildMoreInfoOtherItem& row) { row.SetItemInfo(entry, index); })
            .Height(static_cast<float>(std::max<size_t>(lines, 1)) * entryLineHeight + entryMargin);
        ++index;
    }
}

// Without BuildingExpand_3_11 these show no rebuilding. Live servers may leave it off.
bool ExpandsOnlyWithSwitch(EnumBuildingType type) {
    using enum EnumBuildingType;
    constexpr EnumBuildingType kinds[] = {BATTLE_FLAG, WATCH_TOWER, FORT, WALL, RTS_CLIMB, SAND_ARENA,
                                          STONE,       WOOD,        IRON, FOOD, CELLAR};
    return std::ranges::count(kinds, type) > 0;
}

}  // namespace

void BuildMoreInfoDetailItem::OnBind(Binder& node) {
    node("Stripe", mStripe)("OwnLevel", mOwnLevelMark);
    node("title", mTitle);
    node("content", mContent);
}

void BuildMoreInfoDetailItem::Binding(const Row& row) {
    // An empty heading is possible if the table has no titles. Reading the first text or skipping
    // it would then go out of range.
    if (row.Texts.empty()) return;
    // The building's own level has its mark in place of the stripe.
    mStripe->SetActive(row.Index % 2 == 0 && !row.IsOwn);
    mOwnLevelMark->SetActive(row.IsOwn);
    mTitle->SetText(row.Texts[0]);
    // The index counts the cells after the title, hence the + 1 for the shares. Shares must be at
    // least as long as Texts, which WidenColumns ensures.
    const auto bind = [&](BuildMoreInfoDetailItemCell& cell, const std::string& text, int index) {
        cell.mContent->SetText(text);
        // The title counts too, so the narrow font starts at a title with six cells.
        if (row.Texts.size() > roomyColumns) cell.mContent->SetFontSize(narrowFontSize);
        cell.Root()->Get<LayoutElement>()->SetFlexibleSize(0, row.Shares[index + 1]);
    };
    ShowItems<BuildMoreInfoDetailItemCell>(mContent, std::span(row.Texts).subspan(1), bind);
}

void BuildMoreInfoView::OnBind(Binder& node) {
    node("mLblDesc", mDescription);
    node("SubTitle/mLblSubTitle", mSubtitle);
    node("Info_Part", mRows);
}

// The logic and its model must not be null; ShowMoreDetailView checks both before it opens the
// panel.
void BuildMoreInfoView::ShowMoreInfoView(Ptr<BuildingLogic> logic) {
    const BuildingModel& model = *logic->BModel();
    CloseWithBuilding(*this, logic);
    if (BuildingUtils::IsBuildingHasExpand(model.Level))
        ActionProvider->SetTitle(model.DisplayName(), "icon_building_expand",
                                 std::to_string(BuildingUtils::GetExpandReBuildLv(model.Level)));
    else
        ActionProvider->SetTitle(
            Format("{0} {1}", model.DisplayName(), BuildingUtils::GetBuildLevelDisplayText(model.Level)));
    mSubtitle->SetText(Format("{0} {1}", model.DisplayName(), Lang::GetString(Lang::Details)));
    // What follows reads the config, so without one the panel keeps just its title and subtitle.
    if (!model.Config) return;
    mDescription->SetText(Lang::GetString(model.Config->Description));

    const auto& switches = Tuning().Switch.ClientSwitches;
    RowList rows;
    AddLevelRows(rows, model, switches.BuildingExpand_3_11);
    AddTextTable(rows, 160719, BuildOperationDetailHandler::GetLevelPriviligeConfig(model.Type));  // "Privileges"
    // Both conditions must hold. With BuildingExpand_3_11 off, a WALL shows no rebuilding at any
    // level. With PayPressureSwitch on, level 24 shows none and level 25 does.
    if ((switches.BuildingExpand_3_11 || !ExpandsOnlyWithSwitch(model.Type)) &&
        (!switches.PayPressureSwitch || model.Level >= showsExpansionFrom))
        AddTextTable(rows, 163040, BuildOperationDetailHandler::GetBuildingExpandConfig(model.Type));  // "Rebuilding"
    ShowRows(mRows, std::move(rows));
}
