#include "activities/alliances/boatrace/ActivityBoatRaceView.h"

#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/alliances/boatrace/BoatRaceTabs.h"
#include "activities/common/AskForNext.h"
#include "activities/common/HeadSeats.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/math/Round.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/richtext/AsTyped.h"

namespace BoatRace {

namespace {

class ActivityBoatRaceHelpCell : public UIItem {
public:
    void Binding(const ActivityBoatRaceRequesterModel& requester) {
        mUid = requester.Uid;
        std::vector<SeatedPlayer> helpers;
        for (const ActivityBoatRaceHelperModel& helper : requester.HelperList)
            helpers.push_back({helper.Uid, helper.Name, helper.PicVer});
        mStackPanelHelper->ShowSeats(ActivityBoatRaceProvider::HelpersNeeded, helpers);
        mLabelName->SetText(AsTyped(requester.Name));
        mBtnHelp->SetActive(!requester.WasHelpedBy(Me().Uid));
    }

private:
    void OnBind(Binder& node) override {
        node("Left/mLabelName", mLabelName)("Left/mStackPanelHelper", mStackPanelHelper);
        node("mBtnHelp", mBtnHelp, [this] { GetActivity<ActivityBoatRaceActivity>()->SendHelpUserBoatRaceCmd(mUid); });
    }

    std::string mUid;
    Ref<StyledText> mLabelName;
    Ref<HeadSeats> mStackPanelHelper;
    Ref<Node> mBtnHelp;
};

using Race = ActivityBoatRaceProvider;
enum Tab { OwnBoat, AllianceBoat, Others };

}  // namespace

ActivityBoatRaceView::ActivityBoatRaceView() : mActivity(GetActivity<ActivityBoatRaceActivity>()) {}

void ActivityBoatRaceView::OnBind(Binder& node) {
    node("CCNode/mLblCD", mLblCD)("CCNode/mInfoTouchNode", &ActivityBoatRaceView::OnClickTip);
    node("StyledTabView", mTab)("DisplayContent", mDisplayContent)("DisplayContent/mSprBg", mSprBg);
    node("DisplayContent/mNodeSelf", mNodeSelf)("DisplayContent/mNodeAlliance", mNodeAlliance);
    node("DisplayContent/mNodeHelp", mNodeHelp)("DisplayContent/mNodeHelp/mHelp", mHelp);
    node("DisplayContent/mNodeHelp/mLabelNone", mLabelNone)("DisplayContent/mNodeRank", mNodeRank);
}

void ActivityBoatRaceView::OnInitializeComponent() {
    // "My boat", "Alliance boat", "Who needs help"
    mTab->InitTabs({SkinText("165179"), SkinText("165181"), Lang::GetString(164024)});
    mTab->onTabChanged.AddListener({this, &ActivityBoatRaceView::OnTabChanged});
    mNodeAlliance->GoCollect = {this, [this] { mTab->Select(OwnBoat); }};
    mActivity->ProviderChanged.Subscribe({this, &ActivityBoatRaceView::RefreshView}).AddTo(Disposables());
    mActivity->Provider.Stage.ObserveChange().Subscribe({this, &ActivityBoatRaceView::AskForTab}).AddTo(Disposables());
    mActivity->LeftSecondsTillNextState
        .Subscribe({this,
                    [this](int64_t left) {
                        // The last second counts as over.
                        if (left <= 1) mLblCD->SetText(Lang::GetString("blog_event_end_text"));
                    }})
        .AddTo(Disposables());
    OnTabChanged(OwnBoat);
    mActivity->SendGetUserBoatRaceCmd();
}

// ---- what it asks for ----

void ActivityBoatRaceView::OnTabChanged(int32_t tab) {
    mActivity->SetSafeBound(tab == OwnBoat ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
    AskForTab();
    RefreshView();
}

void ActivityBoatRaceView::AskForTab() {
    const int32_t tab = mTab->SelectedIndex(), stage = mActivity->Provider.Stage.Value();
    if (tab == Others && stage == Race::Preparing) mActivity->SendUserBoatRaceHelpListCmd();
    if (tab == Others && stage > Race::Preparing) mActivity->SendBoatRaceRankCmd();
    if (tab == AllianceBoat && stage > Race::Preparing) mActivity->SendAllianceBoatListCmd();
}

// ---- what it shows ----

void ActivityBoatRaceView::RefreshView() {
    const int32_t tab = mTab->SelectedIndex(), stage = mActivity->Provider.Stage.Value();
    mDisplayContent->SetActive(stage > Race::NotKnown);
    if (stage <= Race::NotKnown) return;
    const bool isPreparing = stage == Race::Preparing;
    mTab->SetTab(Others, isPreparing ? Lang::GetString(164024) : SkinText("165182"));  // "Who needs help", "Ranking"
    mSprBg->SetActive(tab == Others);
    mSprBg->SetHotImageId(SkinPicture("BoatRaceBg3"));
    mNodeSelf->SetActive(tab == OwnBoat);
    mNodeAlliance->SetActive(tab == AllianceBoat);
    mNodeHelp->SetActive(tab == Others && isPreparing);
    mNodeRank->SetActive(tab == Others && !isPreparing);
    ShowTime();
    if (tab == OwnBoat) mNodeSelf->ShowBoat();
    if (tab == AllianceBoat) mNodeAlliance->ShowBoat();
    if (tab == Others) isPreparing ? ShowRequesters() : ShowRanks();
}

void ActivityBoatRaceView::ShowTime() {
    constexpr int32_t stages = 3;
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    mLblCD->Pattern =
        Lang::GetString(Lang::Phase, race.Stage.Value(), stages) + "  " + Lang::GetString("challenge_attack_time");
    if (!AskForNext(*mLblCD, race.StageTime, *mActivity,
                    {mActivity, &ActivityBoatRaceActivity::SendGetUserBoatRaceCmd}))
        mLblCD->Until(race.StageTime);  // no stage comes after the last one
}

void ActivityBoatRaceView::ShowRequesters() {
    const auto& requesters = mActivity->Provider.RequesterModelList;
    mLabelNone->SetActive(requesters.empty());
    ShowRows<ActivityBoatRaceHelpCell>(mHelp, requesters);
}

void ActivityBoatRaceView::ShowRanks() {
    const AllianceRankModels& ranks = mActivity->Provider.AlRanks;
    if (!mAllianceRankView) {
        mAllianceRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mNodeRank);
        mAllianceRankView->ShowHelp(Lang::GetString("boat_race_rank_help"));
    }
    mAllianceRankView->ShowView(ranks.SelfModel, ranks.FinalRankRewards);
}

void ActivityBoatRaceView::OnClickTip() {
    constexpr int32_t minutesBetweenCalls = ActivityBoatRaceActivity::SecondsBetweenCalls / 60;
    const int32_t minutes = std::max(Round32(mActivity->Provider.GetAllianceRewardTime / 60.0), 1);
    // "For a day everybody gets ready. Call your alliance, once in {0}..."
    GameHelpSpec::ShowHelpTips(Format(SkinText("165203"), minutesBetweenCalls, minutes));
}

}  // namespace BoatRace
