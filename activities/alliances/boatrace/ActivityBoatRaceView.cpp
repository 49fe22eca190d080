/*
 * Runs the race's page with three tabs: his own boat, the alliance's boat, and a third that shows
 * requests for help while the race is being prepared and the ranking afterwards. Replies are
 * parsed into the activity's Provider, and ProviderChanged then leads to RefreshView, which draws
 * from the Provider. AskForTab sends what the open tab needs, and runs when the tab or the stage
 * changes. Until the stage is known, the content stays hidden.
 */
#include "activities/alliances/boatrace/ActivityBoatRaceView.h"

#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/alliances/boatrace/BoatRaceAllianceTab.h"
#include "activities/alliances/boatrace/BoatRaceOwnTab.h"
#include "activities/alliances/boatrace/BoatRaceParts.h"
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
        // Kept for the button, whose handler reads it at the press and so helps the player whom
        // the row shows by then.
        mUid = requester.Uid;
        ShowHelpers(*mHelpers, requester.HelperList);
        mName->SetText(AsTyped(requester.Name));
        mHelpButton->SetActive(!requester.WasHelpedBy(Me().Uid));
    }

private:
    void OnBind(Binder& node) override {
        node("Left/mLabelName", mName)("Left/mStackPanelHelper", mHelpers);
        node("mBtnHelp", mHelpButton,
             [this] { GetActivity<ActivityBoatRaceActivity>()->SendHelpUserBoatRaceCmd(mUid); });
    }

    std::string mUid;
    Ref<StyledText> mName;
    Ref<HeadSeats> mHelpers;
    Ref<Node> mHelpButton;
};

using Race = ActivityBoatRaceProvider;
}  // namespace

ActivityBoatRaceView::ActivityBoatRaceView() : mActivity(GetActivity<ActivityBoatRaceActivity>()) {}

void ActivityBoatRaceView::OnBind(Binder& node) {
    node("CCNode/mLblCD", mTimeLeft)("CCNode/mInfoTouchNode", &ActivityBoatRaceView::OnClickTip);
    node("StyledTabView", mTabs)("DisplayContent", mContent)("DisplayContent/mSprBg", mBackground);
    node("DisplayContent/mNodeSelf", mOwnBoat)("DisplayContent/mNodeAlliance", mAllianceBoat);
    node("DisplayContent/mNodeHelp", mHelpPage)("DisplayContent/mNodeHelp/mHelp", mHelpRequests);
    node("DisplayContent/mNodeHelp/mLabelNone", mNoHelpRequests)("DisplayContent/mNodeRank", mRankPage);
}

void ActivityBoatRaceView::OnInitializeComponent() {
    // "My boat", "Alliance boat", "Who needs help"
    mTabs->InitTabs({SkinText("165179"), SkinText("165181"), Lang::GetString(164024)});
    mTabs->onTabChanged.AddListener({this, &ActivityBoatRaceView::ShowTab});
    mAllianceBoat->GoCollect = {this, [this] { mTabs->Select(OwnBoat); }};
    mActivity->ProviderChanged.Subscribe({this, &ActivityBoatRaceView::RefreshView}).AddTo(Disposables());
    // A new stage can change what the open tab needs: on the third tab the end of the preparation
    // replaces the list of requests by the ranking, which has to be requested then.
    mActivity->Provider.Stage.ObserveChange().Subscribe({this, &ActivityBoatRaceView::AskForTab}).AddTo(Disposables());
    const auto tellEnd = [this](int64_t secondsLeft) {
        // The last second counts as over.
        if (secondsLeft <= 1) mTimeLeft->SetText(Lang::GetString("blog_event_end_text"));
    };
    mActivity->LeftSecondsTillNextState.Subscribe({this, tellEnd}).AddTo(Disposables());
    // AskForTab has no request for this tab, so the race itself is requested below. If the stage
    // isn't known yet, that reply brings it and shows the content.
    ShowTab(OwnBoat);
    mActivity->SendGetUserBoatRaceCmd();
}

// ---- what it asks for ----

void ActivityBoatRaceView::ShowTab(int32_t tab) {
    // The argument decides just the safe bound. AskForTab and RefreshView read the index from
    // mTabs, which must have moved to the new tab by now.
    mActivity->SetSafeBound(tab == OwnBoat ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
    AskForTab();
    RefreshView();
}

// Must not be called from RefreshView: the replies fire ProviderChanged, which refreshes the page,
// and so one request would lead to the next without end. The stages are compared as numbers, so
// NotKnown has to stay below Preparing and the later stages above it. With NotKnown nothing is
// sent.
void ActivityBoatRaceView::AskForTab() {
    const int32_t tab = mTabs->SelectedIndex(), stage = mActivity->Provider.Stage.Value();
    if (tab == Others && stage == Race::Preparing) mActivity->SendUserBoatRaceHelpListCmd();
    if (tab == Others && stage > Race::Preparing) mActivity->SendBoatRaceRankCmd();
    if (tab == AllianceBoat && stage > Race::Preparing) mActivity->SendAllianceBoatListCmd();
}

// ---- what it shows ----

void ActivityBoatRaceView::RefreshView() {
    const int32_t tab = mTabs->SelectedIndex(), stage = mActivity->Provider.Stage.Value();
    mContent->SetActive(stage > Race::NotKnown);
    if (stage <= Race::NotKnown) return;
    const bool isPreparing = stage == Race::Preparing;
    // Set anew at each refresh, as the stage can change while the page is open.
    mTabs->SetTab(Others, isPreparing ? Lang::GetString(164024) : SkinText("165182"));  // "Who needs help", "Ranking"
    mBackground->SetActive(tab == Others);
    mBackground->SetHotImageId(SkinPicture("BoatRaceBg3"));
    mOwnBoat->SetActive(tab == OwnBoat);
    mAllianceBoat->SetActive(tab == AllianceBoat);
    mHelpPage->SetActive(tab == Others && isPreparing);
    mRankPage->SetActive(tab == Others && !isPreparing);
    ShowTime();
    // Just the open tab is filled. The others can wait, since changing tabs comes back here
    // through ShowTab.
    if (tab == OwnBoat) mOwnBoat->ShowBoat();
    if (tab == AllianceBoat) mAllianceBoat->ShowBoat();
    if (tab == Others && isPreparing) ShowRequesters();
    if (tab == Others && !isPreparing) ShowRanks();
}

void ActivityBoatRaceView::ShowTime() {
    constexpr int32_t stages = 3;
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    // The stage's own value is printed as its number, out of three, so the values in the
    // enumeration are visible to the player.
    mTimeLeft->Pattern =
        Lang::GetString(Lang::Phase, race.Stage.Value(), stages) + "  " + Lang::GetString("challenge_attack_time");
    const bool hasNextStage = AskForNext(*mTimeLeft, race.StageTime, *mActivity,
                                         {mActivity, &ActivityBoatRaceActivity::SendGetUserBoatRaceCmd});
    // When no further stage follows, the clock simply runs to StageTime, and no request is handed
    // over for its end.
    if (!hasNextStage) mTimeLeft->Until(race.StageTime);
}

void ActivityBoatRaceView::ShowRequesters() {
    const auto& requesters = mActivity->Provider.RequesterModelList;
    mNoHelpRequests->SetActive(requesters.empty());
    ShowRows<ActivityBoatRaceHelpCell>(mHelpRequests, requesters);
}

void ActivityBoatRaceView::ShowRanks() {
    const AllianceRankModels& ranks = mActivity->Provider.AlRanks;
    // Created when the ranking is first shown and then kept. Each reply refreshes the page, so
    // creating it every time would pile up views on mRankPage.
    if (!mAllianceRankView) {
        mAllianceRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mRankPage);
        mAllianceRankView->ShowHelp(Lang::GetString("boat_race_rank_help"));
    }
    mAllianceRankView->ShowView(ranks.SelfModel, ranks.FinalRankRewards);
}

void ActivityBoatRaceView::OnClickTip() {
    constexpr int32_t minutesBetweenCalls = ActivityBoatRaceActivity::SecondsBetweenCalls / 60;
    // Divides by 60.0 to round and not cut off: 110 seconds become 2 minutes, where whole numbers
    // would give 1. 20 seconds would round to 0 and are raised to 1, so the tip never speaks of 0
    // minutes.
    const int32_t minutes = std::max(Round32(mActivity->Provider.GetAllianceRewardTime / 60.0), 1);
    // "First get ready: you can call your alliance..."
    GameHelpSpec::ShowHelpTips(Format(SkinText("165203"), minutesBetweenCalls, minutes));
}

}  // namespace BoatRace
