#include "activities/alliances/turkey/TurkeyComingMainView.h"

#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/SmallSpecs.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSpec.h"

namespace TurkeyComing {

// ---- its waves ----

class TurkeyComingDetail : public UIItem {
public:
    void SetData(const ChooseModel& model) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(model.LocationId);
        mLocation = model.LocationId;
        mNextWave->SetActive(!model.IsOver());
        mLblDesc->SetActive(model.IsOver());
        // "Wave {0}": the one that came last, so 0 at first. The countdown is that of the next one.
        mLabelTitle->SetText(Lang::GetString("164255_morvane", model.AttackTimes));
        mLabelNameNum->SetText(TurkeyComingSpec::GetModeNameByType(model.DifficultyLevel));
        mLabelLocationNum->SetText(Format("X:{0}, Y:{1}", place.x, place.y));
        mLabelCountDownNum->Write = &TimeSpec::SecondsToTimeString;
        const int64_t next = model.AttackTimes < model.MaxWave ? model.NextAttackTime : 0;
        if (!AskForNext(*mLabelCountDownNum, next, *GetActivity<TurkeyComingActivity>(),
                        {this, [] { SendInfoCommand(); }}))
            mLabelCountDownNum->Until(0);  // no wave comes after the last one
    }

private:
    void OnBind(Binder& node) override {
        node("mLabelTitle", mLabelTitle)("mLblDesc", mLblDesc)("mStack1", mNextWave);
        node("mStack1/Name/mLabelNameNum", mLabelNameNum);
        node("mStack1/Location/mLabelLocationNum", mLabelLocationNum, &TurkeyComingDetail::GoThere);
        node("mStack1/CountDown/mLabelCountDownNum", mLabelCountDownNum);
    }
    void OnHide() override { mLabelCountDownNum->Stop(); }  // other tabs set no new time: it would ask on and on
    void GoThere() {
        UIManager::BackToUIMain();
        HomeKingdomJumper(mLocation).Goto();
    }

    int64_t mLocation = 0;
    Ref<Node> mNextWave;
    Ref<StyledText> mLabelTitle, mLblDesc, mLabelNameNum, mLabelLocationNum;
    Ref<CountdownLabel> mLabelCountDownNum;
};

// ---- scores ----

namespace {

struct TurkeyComingScoreModel {
    int32_t Stage = 0;
    SelfPointWaveRewardModel Needed;
    int64_t PersonalScore = 0, GroupScore = 0;
};

class TurkeyComingStageCell : public UIItem {
public:
    void Binding(const TurkeyComingScoreModel& stage) {
        mLabelStage->SetText(Lang::GetString(Lang::Stage, stage.Stage));
        ShowScore(mLabelPersonPoints, mLabelTargetPersonPoints, stage.PersonalScore, stage.Needed.NeedSelfScore);
        ShowScore(mLabelGroupPoints, mLabelTargetGroupPoints, stage.GroupScore, stage.Needed.NeedAllianceScore);
        mItemList->SetRewards(stage.Needed.TotalRankRewardModels, 80, 3);
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/mLabelStage", mLabelStage);
        node("Texts/Person/mLabelPersonPoints", mLabelPersonPoints);
        node("Texts/Person/mLabelTargetPersonPoints", mLabelTargetPersonPoints);
        node("Texts/Group/mLabelGroupPoints", mLabelGroupPoints);
        node("Texts/Group/mLabelTargetGroupPoints", mLabelTargetGroupPoints);
        node("ItemList", mItemList);
    }
    static void ShowScore(const Ref<StyledText>& label, const Ref<StyledText>& target, int64_t score, int32_t needed) {
        label->SetText(std::to_string(score));
        label->SetColorOverride(score < needed ? EnumTextStyleColorOverride::Warning
                                               : EnumTextStyleColorOverride::Green);
        target->SetText(Format("/{0}", needed));
    }

    Ref<StyledText> mLabelStage, mLabelPersonPoints, mLabelTargetPersonPoints, mLabelGroupPoints,
        mLabelTargetGroupPoints;
    Ref<RewardCardRow> mItemList;
};

}  // namespace

class TurkeyComingScore : public UIItem {
public:
    void ShowData(const SelfPointModel& points) {
        mLabelPersonPoints->SetText(std::to_string(points.SelfScore));
        mLabelGroupPoints->SetText(std::to_string(points.AllianceScore));
        std::vector<TurkeyComingScoreModel> stages;
        for (const SelfPointWaveRewardModel& needed : points.SelfPointWaveRewardModels)
            stages.push_back({static_cast<int32_t>(stages.size()) + 1, needed, points.SelfScore, points.AllianceScore});
        ShowRows<TurkeyComingStageCell>(mStages, stages);
    }

private:
    void OnBind(Binder& node) override {
        node("ScorePanel/Person/mLabelPersonPoints", mLabelPersonPoints);
        node("ScorePanel/Group/mLabelGroupPoints", mLabelGroupPoints);
        node("mStages", mStages);
    }

    Ref<StyledText> mLabelPersonPoints, mLabelGroupPoints;
    Ref<TableView> mStages;
};

// ---- the choice of a difficulty ----

namespace {

struct TurkeyComingChooseModel {
    int32_t Type = 0, Level = 0;
    bool IsCheck = false;
};

class TurkeyComingChooseCell : public UIItem {
public:
    Callback<int32_t> OnCellClicked;  // called with the difficulty's type

    void Binding(const TurkeyComingChooseModel& mode) {
        mType = mode.Type;
        mNodeIcon->SetHotImageId(Format("turkey_icon_{0}", mode.Type));
        mLblName->SetText(TurkeyComingSpec::GetModeNameByType(mode.Type));
        mLblDesc->SetText(Lang::GetString(164251, mode.Level));  // "From Command Center level {0} on"
        mSprCheck->SetActive(mode.IsCheck);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnCellClicked(mType); });
        node("mNodeIcon", mNodeIcon)("Texts/mLblName", mLblName)("Texts/mLblDesc", mLblDesc);
        node("mNodeCheckBox/mSprCheck", mSprCheck);
    }

    int32_t mType = 0;
    Ref<UIHotImage> mNodeIcon;
    Ref<StyledText> mLblName, mLblDesc;
    Ref<Node> mSprCheck;
};

class TurkeyComingChooseView : public UIAlertBody {
public:
    void ShowView(const Ref<TurkeyComingActivity>& activity) {
        mActivity = activity;
        for (const auto& [type, level] : activity->Info.TypeList)
            if (!TurkeyComingSpec::GetModeNameByType(type).empty()) mModes.push_back({type, level, mModes.empty()});
        ShowModes();
    }

private:
    void OnBind(Binder& node) override {
        node("Option", mOption);
        node("Bottom/mBtnConfirm", &TurkeyComingChooseView::Confirm);
    }
    void ShowModes() {
        ShowRows<TurkeyComingChooseCell>(mOption, mModes,
                                         [this](TurkeyComingChooseCell& cell, const TurkeyComingChooseModel& mode) {
                                             cell.Binding(mode);
                                             cell.OnCellClicked = {this, &TurkeyComingChooseView::Choose};
                                         });
    }
    void Choose(int32_t type) {
        for (TurkeyComingChooseModel& mode : mModes) mode.IsCheck = mode.Type == type;
        ShowModes();
    }
    void Confirm() {
        const auto chosen = std::ranges::find_if(mModes, &TurkeyComingChooseModel::IsCheck);
        if (chosen != mModes.end()) mActivity->SendOpenCommand(chosen->Type, {this, [this] { CloseAlert(); }});
    }

    Ref<TurkeyComingActivity> mActivity;
    std::vector<TurkeyComingChooseModel> mModes;
    Ref<TableView> mOption;
};

}  // namespace

// ---- the page ----

namespace {
enum TabOfTurkeys { WaveTab = 0, ScoreTab, PlayerRankTab, AllianceRankTab };
}  // namespace

TurkeyComingMainView::TurkeyComingMainView() : mActivity(GetActivity<TurkeyComingActivity>()) {}

void TurkeyComingMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime);
    node("mNodePreView", mNodePreView);
    node("mNodeEvent", mNodeEvent);
    node("mNodeEvent/Poster", mPoster);
    node("mNodeEvent/Tab", mTab);
    node("mNodeEvent/ActivityContent", mContent);
}

void TurkeyComingMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mPoster->SetHotImageId("turkeycoming_pic");
    mTab->InitTabs({Lang::GetString("turkey_tab_waves"), Lang::GetString("activity_my_points"),
                    Lang::GetString(Lang::Ranking), Lang::GetString("alliance_ranking_title")});
    mTab->onTabChanged.AddListener({this, &TurkeyComingMainView::OnTabChanged});
    mNodePreView->SetActive(false);
    mNodeEvent->SetActive(false);
    mActivity->Changed.Subscribe({this, &TurkeyComingMainView::Refresh}).AddTo(Disposables());
    // An alliance may accept him while the page is open.
    Me().AllianceId.Subscribe({this, &TurkeyComingMainView::OnAlliance}).AddTo(Disposables());
}

void TurkeyComingMainView::OnAlliance() { Me().IsInAlliance() ? mActivity->SendInfoCommand() : ShowReady(); }
void TurkeyComingMainView::Refresh() { Me().IsInAlliance() && mActivity->ChooseModel.IsOpen ? ShowTab() : ShowReady(); }

// ---- before it is started ----

void TurkeyComingMainView::ShowReady() {
    mNodePreView->SetActive(true);
    mNodeEvent->SetActive(false);
    if (mDetail) mDetail->Hide();  // else it would go on asking for the next wave
    if (!mReadyPreview) mReadyPreview = AddSubitemToNode<ActivityReadyPreView>(mNodePreView);
    mReadyPreview->SetData(mActivity->Info, {this, &TurkeyComingMainView::OnClickStart});
    mReadyPreview->SetButtonVisible(mActivity->State() == EnumActivityState::Open);
    mReadyPreview->SetJoinButtonText(Lang::GetString("turkey_start"));
}

void TurkeyComingMainView::OnClickStart() {
    const CurrentPlayerModel& player = Me();
    if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAllianceFirst);
    if (player.AllianceRank < AllianceRankType::Rank_4) return ToastOf(Lang::NoRight);
    OpenAlert<TurkeyComingChooseView>()->ShowView(mActivity);
}

// ---- while it runs ----

void TurkeyComingMainView::OnTabChanged(int32_t index) {
    switch (index) {
        case ScoreTab: mActivity->SendSelfPointCommand(); break;
        case PlayerRankTab: mActivity->SendSelfRankCommand(); break;
        case AllianceRankTab: mActivity->SendAlRankCommand(); break;
        default: mActivity->SendInfoCommand();
    }
    ShowTab();
}

void TurkeyComingMainView::ShowTab() {
    const int32_t tab = mTab->SelectedIndex();
    const auto part = [&](auto& view, int32_t itsTab, bool isKnown) {
        using View = std::remove_reference_t<decltype(*view)>;
        const bool isShown = tab == itsTab && isKnown;
        if (isShown && !view) view = AddSubitemToNode<View>(mContent);
        if (view) view->SetActive(isShown);
        return isShown;
    };
    const auto showRanks = [](auto& view, const auto& ranks) {
        view.ShowView(ranks.SelfModel, ranks.FinalRankRewards);
        view.ShowHelp();
    };
    mNodePreView->SetActive(false);
    mNodeEvent->SetActive(true);
    const TurkeyComingActivity& event = *mActivity;
    if (part(mDetail, WaveTab, /*isKnown=*/true)) mDetail->SetData(event.ChooseModel);
    if (part(mScorePanel, ScoreTab, /*isKnown=*/true)) mScorePanel->ShowData(event.SelfPointModel);
    if (part(mDayRankView, PlayerRankTab, bool(event.PlayerDayModels.SelfModel)))
        showRanks(*mDayRankView, event.PlayerDayModels);
    if (part(mWeekAllianceRankView, AllianceRankTab, bool(event.AllianceWeekModels.SelfModel)))
        showRanks(*mWeekAllianceRankView, event.AllianceWeekModels);
}

}  // namespace TurkeyComing
