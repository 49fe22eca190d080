/*
 * Shows the institute's screen with two pages: a table of stages that hold the common classes, and
 * a short list of precision groups. Changes in the research data and in the institute's level both
 * lead to ShowClasses, which fills the two pages anew. Open then adds what depends on the caller,
 * the title and perhaps a class to point out. A press on a cell opens its class if that is
 * unlocked, and otherwise the tip that tells what is needed.
 */
#include "city/research/views/ScienceMainView.h"

#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/research/PrecisionScienceDataProvider.h"
#include "city/research/views/PrecisionScienceView.h"
#include "city/research/views/ScienceViewParts.h"
#include "config/types/GuideTarget.h"
#include "ui/effects/ImageExtension.h"

namespace {

std::string ProgressText(float percent) { return Format("{0:N1}%", percent); }

class ScienceClassCell : public UIItem {
public:
    void SetCellInfo(const ScienceStageCellData& data, bool isPointedOut) {
        // A copy for OnClick, which needs the unlock flag and the data after this call is over.
        mClass = data;
        Root()->SetName(std::to_string(data.CellClassID));
        mBackground->SetSprite(SpriteCollectionManager::GetSprite(data.CellBackground));
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(data.CellIconRes));
        mName->SetText(data.CellName);
        mProgress->SetText(ProgressText(data.CellProgress));
        // Grey changes only the look. The background still takes the press, which is how the
        // player learns what a locked class needs.
        ImageExtension::SetGrayForUI(mBackground, !data.IsCellUnlocked);
        ImageExtension::SetGrayForUI(mIcon, !data.IsCellUnlocked);
        // Set for either outcome, so that filling the cell again without a target takes the mark
        // away.
        mChecked->SetActive(isPointedOut);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeClass/mSprClassBG", mBackground, &ScienceClassCell::OnClick);
        node("mNodeClass/mSprClass", mIcon);
        node("mNodeClass/mLblClassName", mName);
        node("mNodeClass/mLblProgress", mProgress);
        node("mChecked", mChecked);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mBackground->GetNode(), {Idientify_Index_Enum::Scienceclasscell_10120200});
    }

    void OnClick() {
        ScienceController& controller = ScienceViews::Science().Controller();
        if (mClass.IsCellUnlocked)
            controller.OpenScienceListView(mClass);
        else
            controller.OpenScienceUnlockTipView(mClass.CellClassID);
    }

    Ref<AdvancedImage> mBackground, mIcon;
    Ref<StyledText> mName, mProgress;
    Ref<Node> mChecked;
    ScienceStageCellData mClass;
};

class ScienceStageItem : public UIItem {
public:
    // The division rounds up to full rows of three. Three classes need one row, 136 + 212 = 348;
    // four need two, 560; none leaves 136. The space for the effect is counted even when the stage
    // shows none.
    static float Height(const ScienceStageData& data) {
        constexpr float titleAndEffect = 136, row = 212;
        constexpr size_t inRow = 3;
        return titleAndEffect + row * static_cast<float>((data.StageCellList.size() + inRow - 1) / inRow);
    }

    void ShowStage(const ScienceStageData& data, int32_t targetClassId) {
        mTitleBack->SetSprite(SpriteCollectionManager::GetSprite(data.TopBgRes));
        mTitle->SetText(data.Title);
        ShowItems<ScienceClassCell>(mClasses, data.StageCellList,
                                    [=](ScienceClassCell& cell, const ScienceStageCellData& each) {
                                        cell.SetCellInfo(each, each.CellClassID == targetClassId);
                                    });
        mEffect->SetActive(data.StageEffectInfoActive);
        // A hidden effect needs no content, so its widgets may keep what they showed before.
        if (!data.StageEffectInfoActive) return;
        mEffectIcon->SetSprite(SpriteCollectionManager::GetSprite(data.StageEffectIcon));
        ImageExtension::SetGrayForUI(mEffectIcon, !data.IsStageActive);
        mTip->SetText(data.StageTips);
        mEffectText->SetText(data.StageEffect);
    }

private:
    void OnBind(Binder& node) override {
        node("mLayerSubTitle", mTitleBack);
        node("mLayerSubTitle/mLblSubTitle", mTitle);
        node("mLayerClassCell", mClasses);
        node("stage_effect", mEffect);
        node("stage_effect/mSprStageEffect", mEffectIcon);
        node("stage_effect/mLayerStageEffect/mLblStageTip", mTip);
        node("stage_effect/mLayerStageEffect/mLblStageEffect", mEffectText);
    }

    Ref<AdvancedImage> mTitleBack, mEffectIcon;
    Ref<StyledText> mTitle, mTip, mEffectText;
    Ref<Node> mClasses, mEffect;
};

class PrecisionScienceClassCell : public UIItem {
public:
    void Binding(const PrecisionScienceClassData& data) {
        // Kept whole, because PrecisionScienceView::Open takes the id, the name and the type from
        // it.
        mClass = data;
        mName->SetText(data.Name);
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(data.IconRes));
        ImageExtension::SetGrayForUI(mIcon, !data.IsUnlock);
        mProgress->SetText(ProgressText(data.CellProgress));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprClass", mIcon);
        node("mLblClassName", mName);
        node("mLblProgress", mProgress);
        node("Back", &PrecisionScienceClassCell::OnClick);
    }

    void OnClick() {
        if (mClass.IsUnlock)
            PrecisionScienceView::Open(mClass);
        else
            ScienceViews::Science().Controller().OpenScienceUnlockTipView(mClass.ClassID);
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mProgress;
    PrecisionScienceClassData mClass;
};

}  // namespace

void ScienceMainView::Open(const std::string& displayName, int32_t level, int32_t targetClassId) {
    Ref<ScienceMainView> view = UIManager::CreateActionBarView<ScienceMainView>();
    // Has to be set before ShowLevel, which puts it into the title. It is kept because a later
    // change of level brings no name with it.
    view->mInstituteName = displayName;
    view->ShowLevel(level);
    // An id of 0 or below asks for no class, so the stages are neither filled again nor scrolled.
    if (targetClassId > 0) view->ShowStages(targetClassId);
}

void ScienceMainView::OnBind(Binder& node) {
    node("mLayerTab", mTabs);
    node("common_science", mCommonPage);
    node("common_science/mListView", mStages);
    node("common_science/bottom_part", mQueues);
    node("precision_science", mPrecisionPage);
    node("precision_science/Viewport/Content/Classes", mGroups);
}

void ScienceMainView::OnInitializeComponent() {
    // The order of the names decides the index that ShowPage gets: 0 for common, 1 for precision.
    mTabs->InitTabs({Lang::GetString("science_tab_common"), Lang::GetString("science_tab_precision")});
    mTabs->onTabChanged.AddListener({this, &ScienceMainView::ShowPage});
    ScienceViews::Science()
        .ScienceCollectionDataObserver.Subscribe({this, &ScienceMainView::ShowClasses})
        .AddTo(Disposables());
    // It can be upgraded from here, by what a locked class needs.
    const auto onLevel = [this](EnumBuildingType type, int32_t, int32_t level) {
        // Levels of other buildings come through the same dictionary and mustn't get into this
        // title.
        if (type != EnumBuildingType::SCIENCE) return;
        ShowLevel(level);
        // The classes are drawn again as well, because a higher level may have unlocked some of
        // them.
        ShowClasses();
    };
    City().BuildMaxLevelDict.ObserveReplace().Subscribe({this, onLevel}).AddTo(Disposables());
    // Fills the pages at once, without waiting for one of the subscriptions to fire.
    ShowClasses();
}

void ScienceMainView::ShowLevel(int32_t level) {
    ActionProvider->SetTitle(Format("{0} {1}", mInstituteName, BuildingUtils::GetBuildLevelDisplayText(level)));
}

void ScienceMainView::ShowPage(int32_t index) {
    // Any index but 0 means the precision page, so exactly one of the two pages is visible.
    mCommonPage->SetActive(index == 0);
    mPrecisionPage->SetActive(index != 0);
    // Only the common page has something at the lower edge: the running researches.
    ActionProvider->SetShowSafeBound(index == 0 ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
}

void ScienceMainView::ShowClasses() {
    constexpr size_t maxGroups = 5;
    // A refresh has no target, so the mark that Open put on a class lasts only until the data or
    // the level changes.
    ShowStages(/*targetClassId=*/-1);
    auto groups = ScienceViews::Science().PrecisionDataProvider().GetPrecisionScienceDataList();
    // The minimum makes this a cut and never an extension: seven groups become five, but three
    // stay three. A plain resize to five would add two empty groups.
    groups.resize(std::min(groups.size(), maxGroups));
    ShowItems<PrecisionScienceClassCell>(mGroups, groups);
}

void ScienceMainView::ShowStages(int32_t targetClassId) {
    RowList rows;
    // The index of a stage and not of a class, since the table's rows are stages. It stays empty
    // when no stage holds the class.
    std::optional<int> target;
    for (const ScienceStageData& stage : ScienceViews::Tree().GetMainTableStageDataList()) {
        // Asked before the row is added, while the count still equals the index that this stage
        // will get. For the third stage it is 2.
        if (std::ranges::count(stage.StageCellList, targetClassId, &ScienceStageCellData::CellClassID))
            target = rows.Count();
        // Copies the stage and the target into the function, so that a row can be filled after
        // this loop is over.
        rows.Add<ScienceStageItem>([=](ScienceStageItem& row) { row.ShowStage(stage, targetClassId); })
            .Height(ScienceStageItem::Height(stage));
    }
    ShowRows(mStages, std::move(rows));
    // Comes after ShowRows, because the index refers to the new rows.
    if (target) mStages->ScrollToCellIndex(*target);
}
