#include "city/research/views/ScienceListView.h"

#include "app/specs/ResourceSpec.h"
#include "city/queues/QueueModel.h"
#include "city/research/views/ScienceTipViews.h"
#include "city/research/views/ScienceUpPanels.h"
#include "city/research/views/ScienceViewParts.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"

namespace {

class ScienceListCell : public UIItem {
public:
    static float Height(const ScienceListCellData& data) { return data.IsTitle ? 60 : 176; }

    void ShowResearch(const ScienceListCellData& data, bool isSelected) {
        mData = data;
        Root()->SetName(std::to_string(data.ID));
        mTitle->SetActive(data.IsTitle);
        mItem->SetActive(!data.IsTitle);
        mChecked->SetActive(isSelected && !data.IsTitle);
        if (data.IsTitle) return;
        mIcon->SetHotImageId(data.IconRes);
        mLevel->SetText(data.LevelText());
        mName->SetText(data.Name);
        mDesc->SetText(data.Desc);
        mCurLevel->SetText(data.CurrentLevelDesc);
        mCurValue->SetText(data.CurrentLevelValue);
        mNextLevel->SetText(data.NextLevelDesc);
        mNextValue->SetText(data.NextLevelValue);
        ShowState();
        if (!IsRunning()) return;
        const Ptr<QueueInfo> queue = CommonScienceDataProvider::GetQueueInfoByScienceID(mData.ID);
        ScienceViews::FollowQueue(*queue, {this, &ScienceListCell::ShowState}, WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mLayerSubTitle", mTitle);
        node("mLayerItem", mItem);
        node("mLayerItem/mSprBG", [this] { CommonScienceUpView::Open(mData); });
        node("mLayerItem/CCNode/mSprScienceIcon", mIcon);
        node("mLayerItem/CCNode/m_barLabel", mLevel);
        node("mLayerItem/Texts/mLblScienceName", mName);
        node("mLayerItem/Texts/mLblScienceDesc", mDesc);
        node("mLayerItem/Texts/level_info_part", mLevels);
        node("mLayerItem/Texts/level_info_part/mLblCurLevel", mCurLevel);
        node("mLayerItem/Texts/level_info_part/mLblCurValue", mCurValue);
        node("mLayerItem/Texts/level_info_part/mLblNextLevel", mNextLevel);
        node("mLayerItem/Texts/level_info_part/mLblNextValue", mNextValue);
        node("mLayerItem/Texts/mSprResearchingBar", mBar);
        node("mLayerItem/Texts/mSprResearchingBar/mLblResearchingTime", mTime);
        node("mLayerItem/btn_group/mBtnResearchPoint", mBtnPoints,
             [this] { SciencePointResearchTipsView::Open(mData); });
        node("mLayerItem/btn_group/mBtnResearch", mBtnResearch, [this] {
            IsRunning() ? ScienceController::DoScienceResearchSpeedUp(mData.ID) : CommonScienceUpView::Open(mData);
        });
        node("mChecked", mChecked);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mBtnResearch->GetNode(), {Idientify_Index_Enum::Sciencelistcell_10120300});
    }

    bool IsRunning() const { return CommonScienceDataProvider::IsScienceResearching(mData.ID); }

    void ShowState() {
        const bool runs = IsRunning(), sellsForPoints = !runs && mData.IsSoldForPoints();
        mLevels->SetActive(!runs && !mData.IsEnding);
        mBar->SetActive(runs || mData.IsEnding);
        mBtnResearch->SetInteractable(runs || !(mData.IsMaxLevel() || mData.IsEnding));
        if (runs) {
            const QueueInfo& queue = *CommonScienceDataProvider::GetQueueInfoByScienceID(mData.ID);
            ScienceViews::ShowTimeLeft(queue, *mBar, *mTime);
            ScienceViews::ShowSpeedUpButton(queue, *mBtnResearch);
        } else {
            mBar->SetValue(1);  // seen until the server tells the new level; the row may have shown another research
            mTime->SetText("");
            mBtnResearch->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
            mBtnResearch->SetButtonText(mData.IsMaxLevel() ? Lang::GetString("feedback_finish")
                                                           : Lang::GetString(121994));  // "Research"
        }
        mBtnPoints->SetActive(sellsForPoints);
        if (!sellsForPoints) return;
        mBtnPoints->SetSpriteName(ResourceSpec::GetResourceIconByType(mData.PointType()));
        mBtnPoints->SetNumberText(std::to_string(mData.Points()));
        mBtnPoints->SetInteractable(mData.IsCanResearch);
        mBtnPoints->SetGrayForUIHotImage(!mData.IsCanResearch);
        // While the button is grey, the press goes to the row, which shows what is missing.
        mBtnPoints->StyleButton()->Get<Graphic>()->SetHitTarget(mData.IsCanResearch);
    }

    Ref<Node> mTitle, mItem, mLevels, mChecked;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLevel, mName, mDesc, mCurLevel, mCurValue, mNextLevel, mNextValue, mTime;
    Ref<Slider> mBar;
    Ref<IconNumberButton> mBtnPoints;
    Ref<StyledButton> mBtnResearch;
    ScienceListCellData mData;
};

}  // namespace

Ref<ScienceListView> ScienceListView::Open(const ScienceStageCellData& data) {
    Ref<ScienceListView> view = UIManager::CreateActionBarView<ScienceListView>();
    view->mClassId = data.CellClassID;
    view->ActionProvider->SetTitle(data.CellName);
    view->mPoints->ShowPoints(ScienceViews::PointsOfClass(data.CostType));
    ScienceViews::Follow({view, &ScienceListView::UpdateView}, view->Disposables());
    return view;
}

void ScienceListView::OnBind(Binder& node) {
    node("mLayerSciencePoint", mPoints);
    node("mResearchingQueue", mQueues);
    node("mListView", mListView);
}

void ScienceListView::UpdateView() {
    RowList rows;
    mRowIds.clear();
    for (ScienceListCellData& each : ScienceViews::Tree().GetScienceListDataByStageCellID(mClassId)) {
        const float height = ScienceListCell::Height(each);
        mRowIds.push_back(each.ID);
        rows.Add<ScienceListCell>([this, data = std::move(each)](ScienceListCell& row) {
                row.ShowResearch(data, data.ID == mSelectedId);
            })
            .Height(height);
    }
    ShowRows(mListView, std::move(rows));
}

void ScienceListView::SelectScienceItem(int32_t scienceID) {
    const auto row = std::ranges::find(mRowIds, scienceID);
    if (row == mRowIds.end()) return;
    mSelectedId = scienceID;
    mListView->ScrollToCellIndex(static_cast<int>(row - mRowIds.begin()));
    mListView->RefreshDisplay();
    mSelection = Timer::After(2, {this, [this] {
                                      mSelectedId = 0;
                                      mListView->RefreshDisplay();
                                  }});
}
