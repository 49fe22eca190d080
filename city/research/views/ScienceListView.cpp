/*
 * Lists the researches of one class as table rows, with title rows among them. ShowResearches
 * fetches the data by class id, notes the ids in mRowIds and gives each row a function that fills
 * a ScienceListCell. A cell keeps a copy of its data and asks the queue data by research id
 * whether it is running, which decides its bar, texts and buttons. SelectScienceItem finds a row
 * through mRowIds, so it has no effect until ShowResearches has filled that list.
 */
#include "city/research/views/ScienceListView.h"

#include "app/specs/ResourceSpec.h"
#include "city/queues/QueueModel.h"
#include "city/research/views/ScienceTipViews.h"
#include "city/research/views/ScienceUpPanels.h"
#include "city/research/views/ScienceViewParts.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "ui/effects/ImageExtension.h"

namespace {

class ScienceListCell : public UIItem {
public:
    // Static, because ShowResearches needs the height from the data alone when it adds the row.
    static float Height(const ScienceListCellData& data) {
        constexpr float ofTitle = 60, ofResearch = 176;
        return data.IsTitle ? ofTitle : ofResearch;
    }

    void ShowResearch(const ScienceListCellData& data, bool isHighlighted) {
        // Stored before anything else, because IsRunning, ShowState and the button handlers read
        // mScience and not the argument.
        mScience = data;
        Root()->SetName(std::to_string(data.ID));
        mTitle->SetActive(data.IsTitle);
        mItem->SetActive(!data.IsTitle);
        mChecked->SetActive(isHighlighted && !data.IsTitle);
        // The widgets inside the hidden mItem may keep their old content in a title row, as nobody
        // sees it.
        if (data.IsTitle) return;
        mIcon->SetHotImageId(data.IconRes);
        // Grey is for a research that can't be started. One that is running, ending or at its
        // highest level keeps its colours, even if IsCanResearch is false.
        const bool isOpen = data.IsCanResearch || data.IsMaxLevel() || data.IsEnding || IsRunning();
        ImageExtension::SetGrayForUI(mIcon, !isOpen);
        mLevel->SetText(data.LevelText());
        mName->SetText(data.Name);
        mDescription->SetText(data.Desc);
        mCurrentLevel->SetText(data.CurrentLevelDesc);
        mCurrentValue->SetText(data.CurrentLevelValue);
        mNextLevel->SetText(data.NextLevelDesc);
        mNextValue->SetText(data.NextLevelValue);
        ShowState();
        if (!IsRunning()) return;
        const Ptr<QueueInfo> queue = CommonScienceDataProvider::GetQueueInfoByScienceID(mScience.ID);
        // ShowState is also the callback for the queue: it redraws the progress, and once
        // IsRunning turns false the same method gives the cell its idle look.
        ScienceViews::FollowQueue(*queue, {this, &ScienceListCell::ShowState}, WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mLayerSubTitle", mTitle);
        node("mLayerItem", mItem);
        node("mLayerItem/mSprBG", [this] { CommonScienceUpView::Open(mScience); });
        node("mLayerItem/CCNode/mSprScienceIcon", mIcon);
        node("mLayerItem/CCNode/m_barLabel", mLevel);
        node("mLayerItem/Texts/mLblScienceName", mName);
        node("mLayerItem/Texts/mLblScienceDesc", mDescription);
        node("mLayerItem/Texts/level_info_part", mLevels);
        node("mLayerItem/Texts/level_info_part/mLblCurLevel", mCurrentLevel);
        node("mLayerItem/Texts/level_info_part/mLblCurValue", mCurrentValue);
        node("mLayerItem/Texts/level_info_part/mLblNextLevel", mNextLevel);
        node("mLayerItem/Texts/level_info_part/mLblNextValue", mNextValue);
        node("mLayerItem/Texts/mSprResearchingBar", mBar);
        node("mLayerItem/Texts/mSprResearchingBar/mLblResearchingTime", mTime);
        node("mLayerItem/btn_group/mBtnResearchPoint", mPointsButton,
             [this] { SciencePointResearchTipsView::Open(mScience); });
        node("mLayerItem/btn_group/mBtnResearch", mResearchButton, &ScienceListCell::OnClickResearch);
        node("mChecked", mChecked);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mResearchButton->GetNode(), {Idientify_Index_Enum::Sciencelistcell_10120300});
    }

    bool IsRunning() const { return CommonScienceDataProvider::IsScienceResearching(mScience.ID); }

    // The state is asked at the press and not remembered from the last drawing, so a research that
    // has ended since then opens its panel instead of a speed-up.
    void OnClickResearch() {
        if (IsRunning())
            ScienceController::DoScienceResearchSpeedUp(mScience.ID);
        else
            CommonScienceUpView::Open(mScience);
    }

    void ShowState() {
        const bool isRunning = IsRunning();
        // The levels and the bar exclude each other. A research that is ending but no longer
        // running has its levels hidden, a full bar without a time, and a research button that
        // can't be pressed.
        mLevels->SetActive(!isRunning && !mScience.IsEnding);
        mBar->SetActive(isRunning || mScience.IsEnding);
        // A research whose conditions aren't met keeps its button, because the press only opens
        // the panel. A running one keeps it even at the highest level, since the press then speeds
        // it up.
        mResearchButton->SetInteractable(isRunning || !(mScience.IsMaxLevel() || mScience.IsEnding));
        mPointsButton->SetActive(!isRunning && mScience.IsSoldForPoints());
        if (isRunning) return ShowProgress(*CommonScienceDataProvider::GetQueueInfoByScienceID(mScience.ID));
        ShowNextLevel();
        // Skipped for a research that isn't sold for points, whose button was hidden above.
        if (mScience.IsSoldForPoints()) ShowPointsButton();
    }

    void ShowProgress(const QueueInfo& queue) {
        ScienceViews::ShowTimeLeft(queue, *mBar, *mTime);
        ScienceViews::ShowSpeedUpButton(queue, *mResearchButton);
    }

    void ShowNextLevel() {
        mBar->SetValue(1);  // seen until the server tells the new level; the row may have shown another research
        mTime->SetText("");
        // The same button serves as the speed-up while the research runs, so its style and text
        // are set again here.
        mResearchButton->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
        // "Research"
        mResearchButton->SetButtonText(Lang::GetString(mScience.IsMaxLevel() ? "feedback_finish" : "121994"));
    }

    void ShowPointsButton() {
        mPointsButton->SetSpriteName(ResourceSpec::GetResourceIconByType(mScience.PointType()));
        mPointsButton->SetNumberText(std::to_string(mScience.Points()));
        mPointsButton->SetInteractable(mScience.IsCanResearch);
        mPointsButton->SetGrayForUIHotImage(!mScience.IsCanResearch);
        // While the button is grey, the press goes to the row, which shows what is missing.
        mPointsButton->StyleButton()->Get<Graphic>()->SetHitTarget(mScience.IsCanResearch);
    }

    Ref<Node> mTitle, mItem, mLevels, mChecked;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLevel, mName, mDescription, mCurrentLevel, mCurrentValue, mNextLevel, mNextValue, mTime;
    Ref<Slider> mBar;
    Ref<IconNumberButton> mPointsButton;
    Ref<StyledButton> mResearchButton;
    ScienceListCellData mScience;
};

}  // namespace

Ref<ScienceListView> ScienceListView::Open(const ScienceStageCellData& data) {
    Ref<ScienceListView> view = UIManager::CreateActionBarView<ScienceListView>();
    view->mClassId = data.CellClassID;
    view->ActionProvider->SetTitle(data.CellName);
    view->mPoints->ShowPoints(ScienceViews::PointsOfClass(data.CostType));
    ScienceViews::Follow({view, &ScienceListView::ShowResearches}, view->Disposables());
    return view;
}

void ScienceListView::OnBind(Binder& node) {
    node("mLayerSciencePoint", mPoints);
    node("mResearchingQueue", mQueues);
    node("mListView", mSciences);
}

void ScienceListView::ShowResearches() {
    RowList rows;
    // Emptied along with the rows, so that an index in mRowIds is also the index of the table row.
    // Titles are noted too, or the rows behind them would be off by one for each title.
    mRowIds.clear();
    for (ScienceListCellData& each : ScienceViews::Tree().GetScienceListDataByStageCellID(mClassId)) {
        // The height and the id are read before the capture below moves the data out of each.
        const float height = ScienceListCell::Height(each);
        mRowIds.push_back(each.ID);
        // The function owns its data but reads mHighlightedId when it runs. That lets Highlight
        // change the mark by refreshing the display, without building the rows again.
        rows.Add<ScienceListCell>([this, data = std::move(each)](ScienceListCell& row) {
                row.ShowResearch(data, data.ID == mHighlightedId);
            })
            .Height(height);
    }
    ShowRows(mSciences, std::move(rows));
}

void ScienceListView::SelectScienceItem(int32_t scienceID) {
    constexpr double highlightSeconds = 2;
    const auto row = std::ranges::find(mRowIds, scienceID);
    // An id without a row changes nothing: no scrolling, and an earlier highlight keeps its own
    // timer.
    if (row == mRowIds.end()) return;
    mSciences->ScrollToCellIndex(static_cast<int>(row - mRowIds.begin()));
    Highlight(scienceID);
    // Assigning drops the timer of an earlier selection. Without that, choosing a second research
    // 1.5 seconds after the first would lose its highlight after half a second, when the first
    // timer fired.
    mHighlightTimer = Timer::After(highlightSeconds, {this, [this] { Highlight(0); }});
}

void ScienceListView::Highlight(int32_t scienceID) {
    mHighlightedId = scienceID;
    mSciences->RefreshDisplay();
}
