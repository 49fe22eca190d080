/*
 * Shows the player's standing, his teams and the button that starts a match. RefreshView fills the
 * page from the activity's ArenaModel and starts a timer that counts down on the button until the
 * next match is allowed. The team cells read the model's edit flag for their texts and the look of
 * their heroes, and pass each tap to the activity with the team's index. OnChallenge uses the same
 * flag to decide whether to send the teams, refuse, ask or start. Saving, clearing and fighting
 * are all commands of the activity.
 */
#include "activities/battles/worldarena/WorldArenaTeamView.h"

#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/battles/worldarena/WorldArenaMatchViews.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/troops/formations/FormationSources.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"

namespace WorldArena {

namespace {

std::string InGreen(const auto& value) { return Format("<color=#81F46AFF>{0}</color>", value); }
std::string InRed(const auto& value) { return Format("<color=red>{0}</color>", value); }

void ToastSaved() { ToastOf("worldarena_teamvalid_desc3"); }  // "Your line-up is saved."

class WorldArenaTeamCell : public UIItem {
public:
    void Binding(const Ref<WorldArenaTeamModel>& team) {
        const SavedMarchFormationInfo& formation = *team->FormationInfo;
        // EditTeam passes this index on, so it must follow the team that the cell shows now.
        mIndex = team->Index;
        mEditButton->SetButtonText(Lang::GetString(CanEdit() ? "worldarena_set_up" : "worldarena_view"));
        // Teams count from 0 but their titles from 1: team 0 uses "worldarena_mail_1".
        mTitle->SetText(Lang::GetString(Format("worldarena_mail_{0}", mIndex + 1)));
        // Only live servers may tell a power below 0.
        mPower->SetText(Format("{0:N0}", std::max<int64_t>(formation.Power, 0)));
        int32_t soldiers = 0;
        // The map has one count for each kind of soldier, and the cell shows their sum: 300 and
        // 200 give 500.
        for (const auto& [id, count] : formation.TroopCountMap) soldiers += count;
        mSoldierCount->SetText(Format("{0:N0}", soldiers));
        // Runs over the seats, not the heroes, so that empty seats are drawn, too. With two
        // heroes, seats 0 and 1 show them and seats 2 and 3 get the add style.
        for (size_t seat = 0; seat < mSeats.size(); ++seat) ShowHero(*mSeats[seat], formation, seat);
        ShowPlane(formation.Plane);
    }

private:
    void OnBind(Binder& node) override {
        node("Head/Texts/lblTeamTitle", mTitle)("Head/Texts/Numbers/lblTroops", mSoldierCount);
        node("Head/Texts/Numbers/lblPower", mPower)("Head/mBtnEdit", mEditButton, &WorldArenaTeamCell::EditTeam);
        node("Content", mContent)("Content/Seat{0}", mSeats, WorldArenaModel::TEAMHERO_NUM);
        node("Content/AirPlaneNode", mAirPlane, &WorldArenaTeamCell::EditTeam);
        node("Content/AirPlaneNode/mAirPlaneIcon", mAirPlaneIcon);
        node("Content/AirPlaneNode/mAirPlaneStatus", mNoAirPlane);
    }
    void OnInitializeComponent() override {
        for (const Ref<ItemPresenter>& seat : mSeats) {
            // Each seat opens the editor of the whole team, just as the edit button and the plane
            // do; which seat was tapped doesn't matter.
            seat->SetClickListener({this, [this](const Ptr<ItemPresenter>&) { EditTeam(); }});
            seat->SetActive(!Formations::HidesHeroes());
        }
        mAirPlane->SetActive(!Formations::HidesPlanes());
        // The common parent is hidden only if both heroes and planes are. If one of them is shown,
        // the parent has to stay active for it.
        mContent->SetActive(!Formations::HidesHeroes() || !Formations::HidesPlanes());
    }
    // Read from the model on each call, not stored, so a cell follows a change of the flag when it
    // is bound again.
    static bool CanEdit() { return GetActivity<ActivityWorldArena>()->ArenaModel->IsClientChangeTeamData; }

    // While the teams can be edited, their heroes look as in the formation screen.
    void ShowHero(ItemPresenter& seat, const SavedMarchFormationInfo& formation, size_t index) {
        // A team may have fewer heroes than seats. This must come before the list is read at this
        // index.
        if (index >= formation.HeroCardInfos.size()) return seat.SetPresenterStyle(EnumPresenterStyle::AddStyle);
        const Ref<HeroCardInfo>& hero = formation.HeroCardInfos[index];
        if (CanEdit())
            seat.SetContext(hero, CustomPresenterStyle::For<HeroCardSmall>(EnumHeroSmallCardStyle::HeroMarchViewStyle));
        else
            seat.SetContext(hero, EnumPresenterStyle::NormalStyle);
    }
    void ShowPlane(EnumPlaneType plane) {
        const bool hasPlane = plane != EnumPlaneType::None;
        // Exactly one of the two is shown: the plane's picture, or the sign that there is none.
        mAirPlaneIcon->SetActive(hasPlane);
        mNoAirPlane->SetActive(!hasPlane);
        // The sprite's name ends in the enum's number, so a plane with the value 2 uses
        // "airplane_2". Without a plane the old sprite stays, but its node was hidden above.
        if (hasPlane)
            mAirPlaneIcon->SetSprite(
                SpriteCollectionManager::GetSprite(Format("airplane_{0}", static_cast<int32_t>(plane))));
    }
    // Called for "set up" and "view" alike; the cell itself doesn't refuse a tap when the teams
    // can't be edited.
    void EditTeam() { GetActivity<ActivityWorldArena>()->EditTeam(mIndex); }

    int32_t mIndex = 0;
    Ref<StyledText> mTitle, mSoldierCount, mPower;
    Ref<StyledButton> mEditButton;
    std::vector<Ref<ItemPresenter>> mSeats;
    Ref<Node> mContent, mAirPlane, mNoAirPlane;
    Ref<AdvancedImage> mAirPlaneIcon;
};

}  // namespace

WorldArenaTeamView::WorldArenaTeamView() : mActivity(GetActivity<ActivityWorldArena>()) {}

void WorldArenaTeamView::OnBind(Binder& node) {
    node("Standing/sprRank", mRankIcon)("Standing/Texts/lblRank", mRankName);
    node("Standing/Texts/lblTotalScore", mScore)("Standing/Texts/Games/lblTotalGame", mWins);
    node("Standing/Texts/Games/lblTotalRate", mWinRate)("Scroll/Viewport/Content", mTeams);
    node("Bottom/BtnBattleReport", [] { WorldArenaPkMailListView::Open(); });
    node("Bottom/BtnBattleReport/BtnBattleReportRedPoint", mReportRedDot);
    node("Bottom/BtnResetTeam", &WorldArenaTeamView::OnClearTeams);
    node("Bottom/BtnStartMatch", mMatchButton, &WorldArenaTeamView::OnChallenge);
}

void WorldArenaTeamView::OnInitializeComponent() {
    // The dot follows the activity's value for as long as the view lives; Disposables ends the
    // subscription with it.
    mActivity->Info.ReportRedPoint.Subscribe({this, [this](bool on) { mReportRedDot->SetActive(on); }})
        .AddTo(Disposables());
}

void WorldArenaTeamView::RefreshView() {
    const WorldArenaModel& model = *mActivity->ArenaModel;
    // One key serves both the rank's picture and its translated name.
    const std::string rank = Format("worldarena_rank_{0}", model.Rank);
    mRankIcon->SetHotImageId(rank);
    mRankName->SetText(Lang::GetString(rank));
    mScore->SetText(Lang::GetString("Ganenhuikui_2", InGreen(model.TotalScore)));  // "Score: {0:N0}"
    // The second number counts all matches, not the lost ones: 7 wins in 10 matches show 7 and 10.
    mWins->SetText(Lang::GetString("worldarena_win_games", InGreen(model.WinTime), InRed(model.TotalTime)));
    // WinRate is already out of 100, so 7 of 10 gives "70%". Before the first match it is 0, with
    // no division by zero.
    mWinRate->SetText(Lang::GetString("worldarena_win_rate", InGreen(Format("{0:N0}%", model.WinRate()))));
    ShowItems<WorldArenaTeamCell>(mTeams, model.TeamModels);
    // The timer is stored before ShowWait is called, because ShowWait disposes of it if there is
    // nothing to wait for. In the other order a needless timer would be left running until its
    // next tick.
    mWaitTimer = Timer::Every(1, {this, &WorldArenaTeamView::ShowWait});
    ShowWait();
}

void WorldArenaTeamView::ShowWait() {
    // Both times are in world seconds. If the next match is allowed at 1000 and it is 990, the
    // button is off and shows 10 seconds; at 1000 the rest is 0 and it can be pressed.
    const int64_t left = mActivity->NextCanClickTime - TimeHelper::GetWorldTimestampInSec();
    mMatchButton->SetInteractable(left <= 0);
    mMatchButton->SetButtonText(left > 0 ? TimeSpec::SecondsToTimeString(static_cast<int32_t>(left))
                                         : Lang::GetString("arena_challenge"));
    // The countdown stops itself here. A later wait is counted only after RefreshView has started
    // a new timer.
    if (left <= 0) mWaitTimer.Dispose();
}

// Edited teams are sent first, as a match is fought with those that the server has; he then presses again. The last
// question comes only if the server's teams arrived while he was editing one. Our game server's rules leave no such
// case; those of live servers may.
void WorldArenaTeamView::OnChallenge() {
    // The checks below depend on their order. Complete edited teams are offered for sending first,
    // so the later lines see only teams that are incomplete or were already taken from the server.
    const WorldArenaModel& model = *mActivity->ArenaModel;
    const Callback<> start{mActivity, &ActivityWorldArena::SendStartBattleCmd};
    // "Your line-up is complete. Send it in before you challenge anybody?"
    if (model.IsClientChangeTeamData && model.IsTeamValid())
        return void(
            UIManager::CreateConfirmAlert(Lang::GetString("worldarena_teamvalid_desc4"),
                                          [activity = mActivity] { activity->SendSaveTeamCommand(&ToastSaved); }));
    // There is nothing to fight with yet: the server has no teams, and those here are incomplete,
    // or they would have been offered for sending above.
    if (!model.IsValidFromServer) return ToastOf("worldarena_teamvalid_desc");
    // The teams shown are those that the server has, so the match starts without a question.
    if (!model.IsClientChangeTeamData) return start();
    // Here the edited teams are incomplete while the server still has older ones. If he agrees,
    // the match is fought with the older ones.
    UIManager::CreateConfirmAlert(Lang::GetString("worldarena_teamvalid_desc5"), start);  // "Your new line-up isn't..."
}

void WorldArenaTeamView::OnClearTeams() {
    // Nothing is cleared here. The command goes out only when he confirms, and the teams on the
    // page stay until then.
    UIManager::CreateConfirmAlert(Lang::GetString("worldarena_team_reset_desc"),
                                  {mActivity, &ActivityWorldArena::SendRemoveTeamCommand});
}

}  // namespace WorldArena
