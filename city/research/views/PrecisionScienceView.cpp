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
        for (const Ref<AdvancedImage>& line : mLines) line->SetActive(false);
        for (float column : data.Relation)
            if (const int line = LineFor(data.PosX - column, data.Relation.size() == 1)) {
                mLines[line - 1]->SetActive(true);
                mLines[line - 1]->SetSprite(
                    SpriteCollectionManager::GetSprite(data.Level < 1 ? "keji_fengexian" : "keji_fengexian2"));
            }
    }

private:
    // Lines 1 to 7 are ordered from left to right; 0: no line. Lines 2 and 6 are for
    // researches with only one line, and look like 1 and 7.
    static int LineFor(float columnsToTheLeft, bool isTheOnlyOne) {
        if (columnsToTheLeft == 3) return isTheOnlyOne ? 2 : 1;
        if (columnsToTheLeft == 2) return 3;
        if (columnsToTheLeft == 0) return 4;
        if (columnsToTheLeft == -2) return 5;
        if (columnsToTheLeft == -3) return isTheOnlyOne ? 6 : 7;
        return 0;
    }

    void OnBind(Binder& node) override {
        node("Lines/line_{0}", mLines, 7);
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
        const bool hasLines = std::ranges::any_of(row.ScienceList, [](auto& cell) { return !cell.Relation.empty(); });
        rows.Add<PrecisionScienceListItem>(row).Height(hasLines ? withLines : 0);
    }
    ShowRows(mSciences, std::move(rows));
}
