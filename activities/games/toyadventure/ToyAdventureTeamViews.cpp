/*
 * Takes the player from having no team to setting out on the map. The main page follows TeamState
 * and holds either the preparation view or the map view. The preparation view follows the same
 * state to switch between the create and join buttons and the list of members. Cells and buttons
 * send their requests through the activity, but the start button sets TeamState itself, which
 * makes the main page swap its views.
 */
#include "activities/games/toyadventure/ToyAdventureTeamViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/games/toyadventure/ToyAdventureMonsterView.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace ToyAdventure {

namespace {

bool IsOwnPlayer(const std::string& uid) { return uid == Me().Uid; }

// A place in his team, with a button for what he can do there.
class ToyAdventureTeamMemberCell : public UIItem {
public:
    // A free place is a member with an empty Uid. Each widget is set in both cases, so a cell
    // shows nothing left over when it gets other data; only the hidden head keeps its last player.
    void SetData(const ToyAdventureTeamMember& member, bool isMyTeam) {
        const bool isFree = member.Uid.empty();
        mNoPlayer->SetActive(isFree);
        mPlayerHead->SetActive(!isFree);
        if (!isFree) mPlayerHead->SetPlayerInfo(member.Uid, member.Pic_ver);
        mName->SetText(AsTyped(member.Name));
        mLevel->SetText(isFree ? "" : Lang::GetString(Lang::Level, member.HqLv));
        ShowButton(member, isMyTeam);
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead/mNoPlayer", mNoPlayer)("PlayerHead/mPlayerHead", mPlayerHead);
        // Looks up mOnButton at the moment of the press, so ShowButton can change the action
        // without binding the button again.
        node("Texts/mLblName", mName)("Texts/mLblHqLv", mLevel)("m_btnGo", mButton, [this] { mOnButton(); });
    }

    struct Action {
        const char* Text;
        Callback<> OnPress;
    };
    // The order of the cases matters. A free place has no Uid to leave with or remove, so it comes
    // first and offers an invitation. In a team that isn't his, the remaining rows get the action
    // of leaving. In his own team, the leader's row dismisses the team and the others remove that
    // member.
    static Action ActionFor(const ToyAdventureTeamMember& member, bool isMyTeam) {
        constexpr const char *dismiss = "115191", *remove = "toyadventure102";
        ActivityToyAdventure* activity = GetActivity<ActivityToyAdventure>().Raw();
        if (member.Uid.empty()) return {"toyadventure_invite", {activity, &ActivityToyAdventure::InviteMember}};
        if (!isMyTeam)  // only his own button can be pressed
            return {member.IsLeader ? dismiss : "toyadventure_leave", {activity, &ActivityToyAdventure::QuitTeam}};
        if (member.IsLeader) return {dismiss, {activity, &ActivityToyAdventure::DismissTeam}};
        // Copies the uid, because the callback is kept in mOnButton and runs long after the
        // reference to the member is gone.
        return {remove, {activity, [activity, uid = member.Uid] { activity->KickOut(uid); }}};
    }

    void ShowButton(const ToyAdventureTeamMember& member, bool isMyTeam) {
        const bool isFree = member.Uid.empty();
        const Action action = ActionFor(member, isMyTeam);
        mOnButton = action.OnPress;
        mButton->SetStyle(isFree ? ButtonStyleEnum::SmallTextButtonBlue : ButtonStyleEnum::SmallTextButtonRed);
        mButton->SetButtonText(Lang::GetString(action.Text));
        // In another's team with one free place, he can press his own row and the free one, but
        // not the leader's.
        mButton->SetInteractable(isMyTeam || isFree || IsOwnPlayer(member.Uid));
    }

    Ref<Node> mNoPlayer;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mLevel;
    Ref<StyledButton> mButton;
    Callback<> mOnButton;
};

class ToyAdventureTeamCell : public UIItem {
public:
    void Binding(const Ref<ToyAdventureTeam>& team) {
        // Kept for the join button, as the cell holds no reference to the team.
        mUid = team->TeamUid;
        std::vector<SeatedPlayer> members;
        for (const Ref<ToyAdventureTeamMember>& member : team->Members)
            members.push_back({member->Uid, member->Name, member->Pic_ver});
        mMembers->ShowSeats(ActivityToyAdventure::MaxPlayerPerTeam, members);
    }

private:
    void OnBind(Binder& node) override {
        node("mMembers", mMembers)("m_btnJoin", [this] { GetActivity<ActivityToyAdventure>()->JoinTeam(mUid); });
    }

    Ref<HeadSeats> mMembers;
    std::string mUid;
};

}  // namespace

// ---- the page ----

ToyAdventureMainView::ToyAdventureMainView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureMainView::OnBind(Binder& node) { node("mNodeTime", mTime)("mContent", mContent); }

void ToyAdventureMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->TeamState.Subscribe({this, &ToyAdventureMainView::RefreshViewByState}).AddTo(Disposables());
}

// An empty mShowsMap equals neither true nor false, so the first call fills the page whatever the
// state. Later a view is replaced only when the answer changes: going from no team to Creator
// keeps the preparation view, which adapts by itself. A repeated InAdventure keeps the map and
// asks for its data again.
void ToyAdventureMainView::RefreshViewByState(EnumToyAdventureState state) {
    const bool showsMap = state == EnumToyAdventureState::InAdventure;
    if (mShowsMap == showsMap) {
        if (showsMap) mActivity->SendGetAdventureMapDataCmd();  // something in the team has changed
        return;
    }
    mShowsMap = showsMap;
    RemoveSubitemsFromNode(mContent);
    if (showsMap)
        AddSubitemToNode<ToyAdventureMonsterView>(mContent);
    else
        AddSubitemToNode<ToyAdventurePrepareView>(mContent);
}

// ---- the team ----

ToyAdventurePrepareView::ToyAdventurePrepareView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventurePrepareView::OnBind(Binder& node) {
    node("mContent_1", mWithoutTeam)("mContent_2", mWithTeam);
    node("mContent_1/Bottom/mBtnCreate", &ToyAdventurePrepareView::OnClickCreate);
    node("mContent_1/Bottom/mBtnJoin", &ToyAdventurePrepareView::OnClickJoin);
    node("mContent_2/mTeamCount", mTeamCount)("mContent_2/Rows/Viewport/Content/mNodeTeams", mTeamMembers);
    node("mContent_2/Bottom/mBtnStart", mStartButton, &ToyAdventurePrepareView::OnClickStart);
}

void ToyAdventurePrepareView::OnInitializeComponent() {
    mActivity->TeamState.Subscribe({this, &ToyAdventurePrepareView::RefreshViewByState}).AddTo(Disposables());
}

void ToyAdventurePrepareView::RefreshViewByState(EnumToyAdventureState state) {
    const bool hasTeam = state == EnumToyAdventureState::Creator || state == EnumToyAdventureState::Join;
    mWithoutTeam->SetActive(!hasTeam);
    mWithTeam->SetActive(hasTeam);
    if (!hasTeam) return;
    // Draws what is already known at once, then again when GetTeamInfo answers.
    RefreshMembers();
    mActivity->GetTeamInfo({this, &ToyAdventurePrepareView::RefreshMembers});
}

void ToyAdventurePrepareView::RefreshMembers() {
    constexpr size_t places = ActivityToyAdventure::MaxPlayerPerTeam;
    const ToyAdventureTeam& team = *mActivity->Team;
    const bool isFull = team.Members.size() >= places;
    mTeamCount->SetText(Lang::GetString("toyadventure_members", team.Members.size(), places));
    mTeamCount->SetColorOverride(WarnIf(!isFull));
    mStartButton->SetInteractable(team.IsMyTeam);

    // Works on a copy, so that the blank members never get into the activity's team. With two
    // members and three places, one blank is added and shows as a free place; resize cuts off any
    // beyond the last place.
    RefList<ToyAdventureTeamMember> members = team.Members;
    while (members.size() < places) members.push_back(Make<ToyAdventureTeamMember>());
    members.resize(places);
    ShowItems<ToyAdventureTeamMemberCell>(
        mTeamMembers, members,
        [isMyTeam = team.IsMyTeam](ToyAdventureTeamMemberCell& cell, const Ref<ToyAdventureTeamMember>& member) {
            cell.SetData(*member, isMyTeam);
        });
}

// Returns true when it has shown the alert, and the caller must then stop.
bool ToyAdventurePrepareView::IsRefusedWithoutAlliance() {
    if (Me().IsInAlliance()) return false;
    UIManager::CreateConfirmAlert(Lang::GetString("toyadventure13"),  // "Join an alliance first."
                                  [] { JoinAllianceJumper(/*backToUIMainAndJump=*/true).Goto(); });
    return true;
}

void ToyAdventurePrepareView::OnClickCreate() {
    if (!IsRefusedWithoutAlliance()) mActivity->CreateTeam();
}

void ToyAdventurePrepareView::OnClickJoin() {
    if (IsRefusedWithoutAlliance()) return;
    // Takes the list by value because it drops the full teams from it. Of two teams with 3 and 2
    // members, only the second is offered when a team has 3 places.
    const auto onTeams = [](RefList<ToyAdventureTeam> teams) {
        std::erase_if(teams, [](const Ref<ToyAdventureTeam>& team) {
            return team->Members.size() >= ActivityToyAdventure::MaxPlayerPerTeam;
        });
        // "No team of your alliance has a free place now. Create one."
        if (teams.empty()) return void(UIManager::CreateConfirmAlert(Lang::GetString("toyadventure101")));
        OpenAlert<ToyAdventureTeamListDlg>()->SetData(teams);
    };
    mActivity->GetTeamList({this, onTeams});
}

// Nothing is sent here: the next request for the map begins the adventure.
void ToyAdventurePrepareView::OnClickStart() {
    if (mActivity->Team->Members.size() < ActivityToyAdventure::MaxPlayerPerTeam)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("toyadventure12")));  // "Your team isn't complete..."
    // Set before the state, so that whoever reacts to the change already finds the flag. Keep the
    // change of state last: the main page answers it by removing this very view.
    mActivity->IsSettingOut = true;
    mActivity->TeamState.SetValue(EnumToyAdventureState::InAdventure);
}

// ---- teams with room ----

ToyAdventureTeamListDlg::ToyAdventureTeamListDlg() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureTeamListDlg::OnBind(Binder& node) { node("mTeams", mTeams); }

void ToyAdventureTeamListDlg::OnInitializeComponent() {
    // Reacts to changes only, since the state he has on opening must not close the list. Joining a
    // team changes it, and the list goes away.
    mActivity->TeamState.ObserveChange().Subscribe({this, [this] { CloseAlert(); }}).AddTo(Disposables());
}

void ToyAdventureTeamListDlg::SetData(const RefList<ToyAdventureTeam>& teams) {
    ShowRows<ToyAdventureTeamCell>(mTeams, teams);
}

}  // namespace ToyAdventure
