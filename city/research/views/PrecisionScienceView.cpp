/*
 * Builds the screen of one precision group: a grid of research cells in which line sprites join a
 * cell to the columns named in its Relation. Open stores the class id and then hands ShowGrid to
 * ScienceViews::Follow; the order matters, because ShowGrid fetches its rows by that id. Each grid
 * row creates its cells through ShowItems, and a press on a cell's icon opens the upgrade panel
 * for the id stored by the latest Binding.
 */
#include "city/research/views/PrecisionScienceView.h"

#include "city/research/PrecisionScienceDataProvider.h"
#include "city/research/views/ScienceUpPanels.h"
#include "city/research/views/ScienceViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

class PrecisionScienceItem : public UIItem {
public:
    void Binding(const PrecisionScienceData& data) {
        mScienceId = data.ScienceID;
        Root()->SetName(std::to_string(data.ScienceID));
        mName->SetText(data.Name);
        mLevel->SetText(Format("{0}/{1}", data.Level, data.MaxLevel));
        mIcon->SetHotImageId(data.IconRes);
        ImageExtension::SetGrayForUI(mIcon, data.Level < 1);
        ImageExtension::SetGrayForUI(mLevelBackground, data.Level < 1);
        // Switched off first, so that a line shown by an earlier binding doesn't stay when the new
        // Relation lacks it.
        for (const Ref<AdvancedImage>& line : mLines) line->SetActive(false);
        const char* picture = data.Level < 1 ? "keji_fengexian" : "keji_fengexian2";
        for (float column : data.Relation)
            if (const auto line = LineFor(data.PosX - column, data.Relation.size() == 1)) {
                mLines[*line]->SetActive(true);
                mLines[*line]->SetSprite(SpriteCollectionManager::GetSprite(picture));
            }
    }

private:
    static constexpr size_t lineCount = 7;
    // The lines are ordered from left to right. Those beside the outer ones look like them, and are for researches with
    // only one line.
    static std::optional<size_t> LineFor(float columnsToTheLeft, bool isTheOnlyOne) {
        // A positive difference means that the other column lies to the left. The comparisons are
        // exact, so a difference without a case, such as 1 or 2.5, draws no line.
        if (columnsToTheLeft == 3) return isTheOnlyOne ? 1 : 0;
        if (columnsToTheLeft == 2) return 2;
        if (columnsToTheLeft == 0) return 3;
        if (columnsToTheLeft == -2) return 4;
        if (columnsToTheLeft == -3) return isTheOnlyOne ? 5 : 6;
        return {};
    }

    void OnBind(Binder& node) override {
        node("Lines/line_{0}", mLines, lineCount);
        node("CCNode/science_icon", mIcon, [this] { PrecisionScienceUpView::Open(mScienceId); });
        node("CCNode/mSprLv", mLevelBackground);
        node("CCNode/mSprLv/m_lvLabel", mLevel);
        node("m_nameLabel", mName);
    }

    std::vector<Ref<AdvancedImage>> mLines;
    Ref<UIHotImage> mIcon;
    Ref<AdvancedImage> mLevelBackground;
    Ref<StyledText> mName, mLevel;
    int32_t mScienceId = 0;
};

class PrecisionScienceListItem : public UIItem {
public:
    void Binding(const PrecisionScienceListItemData& row) { ShowItems<PrecisionScienceItem>(Root(), row.ScienceList); }
};

EnumWorldResourceType PointsOfGroup(int32_t type) {
    constexpr int32_t paidWithFirstKind = 13;  // a common class of this type costs the second kind
    return type == paidWithFirstKind ? EnumWorldResourceType::SciencePoint1 : ScienceViews::PointsOfClass(type);
}

}  // namespace

void PrecisionScienceView::Open(const PrecisionScienceClassData& data) {
    Ref<PrecisionScienceView> view = UIManager::CreateActionBarView<PrecisionScienceView>();
    view->mClassId = data.ClassID;
    view->ActionProvider->SetTitle(data.Name);
    view->mPoints->ShowPoints(PointsOfGroup(data.Type));
    ScienceViews::Follow({view, &PrecisionScienceView::ShowGrid}, view->Disposables());
}

void PrecisionScienceView::OnBind(Binder& node) {
    node("top_part", mPoints);
    node("m_infoList", mSciences);
}

void PrecisionScienceView::ShowGrid() {
    constexpr float withLines = 230;
    RowList rows;
    for (const auto& row :
         ScienceViews::Science().PrecisionDataProvider().GetPrecisionScienceListItemDataList(mClassId)) {
        // One cell with a Relation is enough to give the whole row the height of 230; a row in
        // which no cell has one passes 0.
        const bool hasLines = std::ranges::any_of(row.ScienceList, [](auto& cell) { return !cell.Relation.empty(); });
        rows.Add<PrecisionScienceListItem>(row).Height(hasLines ? withLines : 0);
    }
    ShowRows(mSciences, std::move(rows));
}
