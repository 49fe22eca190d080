/*
 * Shows the player's troop and turns presses into calls on the activity. RefreshView is the centre
 * of it: it runs at the opening and whenever PanelChanged fires, reads the troop anew from the
 * activity and fills the stages, the rows of members and the buttons. Presses don't change the
 * page themselves; they ask the activity. The list of stages left comes by a request of its own
 * and is asked for again when the number of stages won has changed.
 */
#include "activities/alliances/bigsmash/BigSmashTroopInfoView.h"

#include "activities/alliances/bigsmash/BigSmashActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace BigSmash {

namespace {

struct CheckPoint {
    // The order counts, as Binding uses the value as an index into its pictures: Ahead is 0 and
    // takes bigsmash_checkpoint_3, Passed is 2 and takes bigsmash_checkpoint_1. A new state needs
    // a picture at the same place.
    enum State { Ahead, Current, Passed };

    int32_t Number = 0;  // from 1
    State HowFar = Ahead;
};

// The index starts from 0, so the number of stages won is also the index of the present one. With
// PointPass 3, the indices 0 to 2 are passed, 3 is current and 4 is ahead.
CheckPoint::State StateOf(int32_t index, const BigSmashTroopModel& troop) {
    if (index < troop.PointPass) return CheckPoint::Passed;
    return index == troop.PointPass ? CheckPoint::Current : CheckPoint::Ahead;
}

class BigSmashTroopInfoCheckPoint : public UIItem {
public:
    void Binding(const CheckPoint& point) {
        constexpr const char* pictures[] = {"bigsmash_checkpoint_3", "bigsmash_checkpoint_2", "bigsmash_checkpoint_1"};
        mPicture->SetHotImageId(pictures[point.HowFar]);
        mLock->SetActive(point.HowFar == CheckPoint::Ahead);
        mNumber->SetText(std::to_string(point.Number));
    }

private:
    void OnBind(Binder& node) override { node("mHotImage", mPicture)("mImageLock", mLock)("mTextLv", mNumber); }

    Ref<UIHotImage> mPicture;
    Ref<Node> mLock;
    Ref<StyledText> mNumber;
};

// A member, or a free place.
class BigSmashTroopInfoCell : public UIItem {
public:
    // The button's handler looks this up at the moment of the press, so RefreshView can give the
    // row another member without binding the button again.
    Callback<> OnClick;

    // An empty Uid marks a free place; RefreshView pads the list with such members.
    void Binding(const BigSmashTroopMemberModel& member, const std::string& leader) {
        const bool isFree = member.Uid.empty();
        const bool isSelf = member.Uid == Me().Uid;
        mFreeSeat->SetActive(isFree);
        mPlayerHead->SetActive(!isFree);
        mPlayer->SetActive(!isFree);
        mInFight->SetActive(member.InCopy);
        // A plain member gets a button on free places and on his own row, the leader on all rows.
        mButton->SetActive(isFree || isSelf || leader == Me().Uid);
        mButton->SetStyle(isFree ? ButtonStyleEnum::LargeButtonNormalBlue : ButtonStyleEnum::LargeButtonNormalRed);
        // Name, leader's mark and power may keep the values of an earlier member here. They lie
        // under mPlayerInfo, which has just been hidden.
        if (isFree) return mButton->SetButtonText(Lang::GetString("pve_event_14"));  // "Invite"
        // "Leave", "Dismiss"
        mButton->SetButtonText(Lang::GetString(isSelf ? "pve_event_11" : "pve_event_12"));
        mPlayerHead->SetPlayerInfo(member.Uid, member.PicVer);
        mName->SetText(AsTyped(member.Name));
        mLeader->SetActive(member.Uid == leader);
        mPower->SetText(Lang::GetString(Lang::PowerOf, ResourcePresentSpec::GetFormattedResourceString(member.Power)));
    }

private:
    void OnBind(Binder& node) override {
        node("mText", mFreeSeat)("PlayerHead", mPlayerHead)("mPlayerInfo", mPlayer);
        node("mPlayerInfo/Name/mTextName", mName)("mPlayerInfo/Name/mHotImageLeader", mLeader);
        node("mPlayerInfo/mTextPower", mPower)("mPlayerInfo/mLblInCopy", mInFight);
        node("mButton", mButton, [this] { OnClick(); });
    }

    Ref<StyledText> mFreeSeat, mName, mPower;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<Node> mPlayer, mLeader, mInFight;
    Ref<StyledButton> mButton;
};

}  // namespace

BigSmashTroopInfoView::BigSmashTroopInfoView() : mActivity(GetActivity<BigSmashActivity>()) {}

void BigSmashTroopInfoView::Open() {
    UIManager::CreateActionBarView<BigSmashTroopInfoView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BigSmashTroopInfoView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("pve_event_7"));  // "My team"
}

void BigSmashTroopInfoView::OnBind(Binder& node) {
    node("mCheckPointNode", mCheckPoints)("Top/mText1", mMemberCount)("mTableView", mMembers);
    node("Top/mBtnLv", mStagesLeftButton, &BigSmashTroopInfoView::ShowStagesLeft);
    node("mNodeBtns/mBtnBottom1", mDisbandButton, [this] { mActivity->DeleteTroop(); });
    node("mNodeBtns/mBtnBottom2", mFightButton, &BigSmashTroopInfoView::OnClickFight);
}

void BigSmashTroopInfoView::OnInitializeComponent() {
    mActivity->PanelChanged.Subscribe({this, &BigSmashTroopInfoView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

// The page doesn't wait for the reply, which only brings one more button.
void BigSmashTroopInfoView::AskForStagesLeft() {
    // Hidden until the reply is there, since the list at hand belongs to an earlier number of
    // wins. A reply without "no_pass" leaves it hidden.
    mStagesLeftButton->SetActive(false);
    const auto onStages = [this](const SFSObject& reply) {
        if (!reply.ContainsKey("no_pass")) return;
        mStagesLeftButton->SetActive(true);
        // The loop appends to the text, so the old list has to go first. An empty array leaves the
        // text empty, which ShowStagesLeft takes to mean that all stages are won.
        mStagesLeft.clear();
        for (const SFSValue& stage : reply.GetData("no_pass").Elements()) {
            if (!mStagesLeft.empty()) mStagesLeft += Lang::Comma();
            mStagesLeft += stage.ToUtfString();
        }
    };
    mActivity->RequestStagesLeft({this, onStages});
}

void BigSmashTroopInfoView::ShowStagesLeft() const {
    if (mStagesLeft.empty())
        return GameHelpSpec::ShowHelpTips(Lang::GetString("pve_event_60"));    // "You have won all stages."
    GameHelpSpec::ShowHelpTips(Lang::GetString("pve_event_59", mStagesLeft));  // "Stages that you haven't won yet: {0}"
}

// ---- what it shows ----

void BigSmashTroopInfoView::RefreshView() {
    const BigSmashTroopModel* troop = mActivity->MyTroop();
    // Without a troop there is nothing to show, so the page closes itself, even if the change came
    // from elsewhere while it was open.
    if (!troop) return Close();
    // std::exchange stores the new number and returns the old one, so the same number doesn't ask
    // twice. As mStagesWon starts at -1, the first refresh asks even with 0 wins. A number that
    // falls back to 0 counts as a change too.
    const bool hasWonStage = troop->PointPass != std::exchange(mStagesWon, troop->PointPass);
    if (hasWonStage) AskForStagesLeft();
    const int32_t places = mActivity->PanelModel.MaxMember;
    // A copy, so that the free places added below don't get into the activity's model.
    std::vector<BigSmashTroopMemberModel> members = troop->Members;
    // With 3 members and 5 places this adds 2 free ones; with 6 members and 5 places all 6 stay.
    // The inner max keeps a negative number from turning into a huge size_t.
    members.resize(std::max<size_t>(members.size(), std::max(places, 0)));
    ShowCheckPoints();
    mMemberCount->SetText(Lang::GetString("pve_event_9", troop->Members.size(), places));  // "Members: {0}/{1}"
    const auto bind = [this, leader = troop->LeaderUid](BigSmashTroopInfoCell& row,
                                                        const BigSmashTroopMemberModel& member) {
        // The member is captured by value, because the local list is gone by the time of a press.
        row.OnClick = {this, [this, member] { OnClickMember(member); }};
        row.Binding(member, leader);
    };
    ShowRows<BigSmashTroopInfoCell>(mMembers, members, bind);
    mDisbandButton->SetActive(troop->LeaderUid == Me().Uid);
    // "To the battlefield", "Fight"
    mFightButton->SetButtonText(Lang::GetString(troop->InCopy ? "pve_event_43" : "pve_event_21"));
}

// Always shows ten stages, the present one among them, even if there are fewer.
void BigSmashTroopInfoView::ShowCheckPoints() {
    constexpr int32_t pointsOfAPage = 10;
    // Relies on RefreshView having checked that there is a troop; another caller would have to
    // check first.
    const BigSmashTroopModel& troop = *mActivity->MyTroop();
    // After the last win PointPass equals PointTotal, and 20 of 20 would open a page from 21 to
    // 30. Clamped to 19, it stays on 11 to 20, all passed. The inner max keeps the upper bound
    // from falling below 0 when there are no stages, as std::clamp needs ordered bounds.
    const int32_t current = std::clamp(troop.PointPass, 0, std::max(troop.PointTotal - 1, 0));
    // The integer division drops the rest: 13 / 10 * 10 is 10, so the page shows the numbers 11 to
    // 20.
    const int32_t first = current / pointsOfAPage * pointsOfAPage;
    std::vector<CheckPoint> points;
    for (int32_t index = first; index < first + pointsOfAPage; ++index)
        points.push_back({index + 1, StateOf(index, troop)});
    ShowItems<BigSmashTroopInfoCheckPoint>(mCheckPoints, points);
}

// ---- presses ----

void BigSmashTroopInfoView::OnClickFight() {
    const BigSmashTroopModel* troop = mActivity->MyTroop();
    if (!troop) return;
    // Comes before the checks for the leader and the number of members, which concern beginning a
    // fight: a plain member may join one that is already going on.
    if (troop->InCopy) return BigSmashActivity::MoveToCopy();
    if (troop->LeaderUid != Me().Uid) return ToastOf("pve_event_23");  // "Only the leader of your team can do that."
    if (std::ssize(troop->Members) < mActivity->PanelModel.MinMember)
        return ToastOf("pve_event_22");  // "Your team needs more members."
    // 19 of 20 goes on to the fight, 20 of 20 asks whether to start over.
    if (troop->PointPass < troop->PointTotal) return mActivity->OpenFight();
    // "Your team has won all stages. Start over with the first?"
    UIManager::CreateConfirmAlert(Lang::GetString("pve_event_51"), {mActivity, &BigSmashActivity::Restart});
}

void BigSmashTroopInfoView::OnClickMember(const BigSmashTroopMemberModel& member) {
    // Free places must be sorted out first, since their empty Uid would otherwise fall through to
    // KickOutTroop.
    if (member.Uid.empty()) return mActivity->InviteMembers();
    if (member.Uid == Me().Uid) return mActivity->LeaveTroop();
    mActivity->KickOutTroop(member);
}

}  // namespace BigSmash
