#include "activities/games/valentine2021/Valentine2021PreView.h"

#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/valentine2021/Valentine2021Materials.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/ImageExtension.h"

namespace Valentine2021 {

// ---- open teams ----

namespace {

using Team = ActivityValentine2021::Team;

class Valentine2021TeamCell : public UIItem {
public:
    Callback<> OnJoin;

    void Binding(const Team& team) {
        mSeats->ShowSeats(TeamSize, team.Seats());
        mJoinButton->SetActive(!team.IsFull());
    }

private:
    void OnBind(Binder& node) override {
        node("mSeats", mSeats)("BtnJoin", mJoinButton, [this] { OnJoin(); });
    }

    Ref<HeadSeats> mSeats;
    Ref<Node> mJoinButton;
};

class Valentine2021TeamView : public UIAlertBody {
public:
    Valentine2021TeamView() : mActivity(GetActivity<ActivityValentine2021>()) {}

    void SetData(const std::vector<Team>& teams) {
        mNoTeams->SetActive(teams.empty());
        ShowRows<Valentine2021TeamCell>(mTeams, teams, [this](Valentine2021TeamCell& row, const Team& team) {
            row.OnJoin = {this, [this, leader = team.Left.Uuid] { OnClickJoin(leader); }};
            row.Binding(team);
        });
    }

private:
    void OnBind(Binder& node) override { node("m_layerContent", mTeams)("m_lblDesc", mNoTeams); }

    void OnClickJoin(const std::string& leader) {
        // "You are in a team already."
        if (!mActivity->ModelInfo.TeamModel.IsEmpty()) return ToastOf("valentine2021_team_desc2");
        if (leader.empty()) return;
        const auto onJoined = [this] {
            CloseAlert();
            ToastOf("valentine2021_joined");
        };
        mActivity->SendJoinTeamCommand(leader, {this, onJoined});
    }

    const Ref<ActivityValentine2021> mActivity;
    Ref<TableView> mTeams;
    Ref<Node> mNoTeams;
};

}  // namespace

// ---- before a game ----

Valentine2021PreView::Valentine2021PreView() : mActivity(GetActivity<ActivityValentine2021>()) {}

void Valentine2021PreView::OnBind(Binder& node) {
    node("Top/lblChocolate{0}", mChocolates, MaterialKinds)("Top/lblScore", mScore)("mSeats", mSeats)("mHint", mHint);
    node("Row/lblLeftTime", mLeftText)("Row/TeamBtn", &Valentine2021PreView::ClickTeam);
    node("Btn/btnStart", mStartButton, &Valentine2021PreView::OnClickStartGame);
    node("Btn/btnDropOut", mLeaveButton, &Valentine2021PreView::OnClickDropOut);
}

void Valentine2021PreView::OnInitializeComponent() {
    mSeats->OnSeat = {this, &Valentine2021PreView::OnClickHead};
    mActivity->TeamChanged.Subscribe({this, &Valentine2021PreView::RefreshTeam}).AddTo(Disposables());
    RefreshTitleView();
    RefreshTeam();
}

void Valentine2021PreView::RefreshTitleView() {
    const Valentie2021Model& model = mActivity->ModelInfo;
    ShowMaterials(mChocolates, model.TotalMaterials);
    mScore->SetText(ScoreText(model.TotalScore));
    mLeftText->SetText(
        Lang::GetString(Lang::Left, Format("<color=\"green\">{0}</color>/{1}", model.CurTimes, model.MaxTimes)));
    ImageExtension::SetGrayForUI(mStartButton->BG(), model.CurTimes < 1);  // a press says that he has no tries left
}

void Valentine2021PreView::RefreshTeam() {
    const Team& team = mActivity->ModelInfo.TeamModel;
    const bool isLeader = mActivity->IsTeamLeader();
    mSeats->ShowSeats(TeamSize, team.Seats());
    // An empty hint keeps its space: the buttons below must not move under his finger.
    // "Create a team, or join one, and make...", "Tap the free seat to call for a partner."
    const std::string hint = Lang::GetString(team.IsEmpty() ? "valentine2021_begin" : "valentine2021_seats");
    mHint->SetText(team.IsFull() ? "" : hint);
    mStartButton->SetActive(isLeader);
    mStartButton->SetInteractable(true);
    mStartButton->SetButtonText(Lang::GetString(team.IsEmpty() ? "valentine2021_found" : "valentine2021_start"));
    mLeaveButton->SetActive(!team.IsEmpty());
    mLeaveButton->SetButtonText(Lang::GetString(isLeader ? "pve_event_16" : "pve_event_11"));  // "Disband", "Leave"
}

void Valentine2021PreView::ClickTeam() {
    if (mActivity->ModelInfo.CurTimes < 1) return ToastOf("rts_personal_boss_nocount");  // "You have no tries left."
    mActivity->SendTeamInfoCommand(
        {this, [](const std::vector<Team>& teams) { OpenAlert<Valentine2021TeamView>()->SetData(teams); }});
}

void Valentine2021PreView::OnClickStartGame() {
    const Team& team = mActivity->ModelInfo.TeamModel;
    if (mActivity->ModelInfo.CurTimes < 1) return ToastOf("rts_personal_boss_nocount");  // "You have no tries left."
    if (team.IsEmpty()) return mActivity->SendJoinTeamCommand("", {this, [] { ToastOf("valentine2021_founded"); }});
    if (!mActivity->IsTeamLeader()) return;
    if (!team.IsFull()) return ToastOf("adventure_no_team");
    // The game itself comes with a push.
    mActivity->SendStartGameCommand({this, [this] { mStartButton->SetInteractable(false); }});
}

void Valentine2021PreView::OnClickDropOut() {
    const char* text = mActivity->IsTeamLeader() ? "valentine2021_disbanded" : "valentine2021_left";
    mActivity->SendDropOutTeamCommand({this, [text] { ToastOf(text); }});
}

// A free seat calls for a partner.
void Valentine2021PreView::OnClickHead() {
    const Team& team = mActivity->ModelInfo.TeamModel;
    if (team.IsEmpty()) return ToastOf("valentine2021_team_desc");
    if (team.IsFull()) return;
    if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAllianceFirst);
    // Unlike CallAlliance it leaves him on the page, where his partner will appear. "Who will make chocolate with me?"
    Systems().Chat()->SendAllianceSystemMessage(Lang::GetString(166285), Chat::POST_TYPE_VALENTINE2021);
    ToastOf("toyadventure04");  // "Your invitation is in the alliance's chat."
}

}  // namespace Valentine2021
