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
    enum State { Ahead, Current, Passed };

    int32_t Number = 0;  // from 1
    State HowFar = Ahead;
};

CheckPoint::State StateOf(int32_t index, const BigSmashTroopModel& troop) {
    if (index < troop.PointPass) return CheckPoint::Passed;
    return index == troop.PointPass ? CheckPoint::Current : CheckPoint::Ahead;
}

class BigSmashTroopInfoCheckPoint : public UIItem {
public:
    void Binding(const CheckPoint& point) {
        constexpr const char* pictures[] = {"bigsmash_checkpoint_3", "bigsmash_checkpoint_2", "bigsmash_checkpoint_1"};
        mHotImage->SetHotImageId(pictures[point.HowFar]);
        mImageLock->SetActive(point.HowFar == CheckPoint::Ahead);
        mTextLv->SetText(std::to_string(point.Number));
    }

private:
    void OnBind(Binder& node) override { node("mHotImage", mHotImage)("mImageLock", mImageLock)("mTextLv", mTextLv); }

    Ref<UIHotImage> mHotImage;
    Ref<Node> mImageLock;
    Ref<StyledText> mTextLv;
};

// A member, or a free place.
class BigSmashTroopInfoCell : public UIItem {
public:
    Callback<> OnClick;

    void Binding(const BigSmashTroopMemberModel& member, const std::string& leader) {
        const bool isFree = member.Uid.empty(), isSelf = member.Uid == Me().Uid;
        mText->SetActive(isFree);
        mPlayerHead->SetActive(!isFree);
        mPlayerInfo->SetActive(!isFree);
        mLblInCopy->SetActive(member.InCopy);
        mButton->SetActive(isFree || isSelf || leader == Me().Uid);
        mButton->SetStyle(isFree ? ButtonStyleEnum::LargeButtonNormalBlue : ButtonStyleEnum::LargeButtonNormalRed);
        const char* part = isSelf ? "pve_event_11" : "pve_event_12";              // "Leave", "Dismiss"
        mButton->SetButtonText(Lang::GetString(isFree ? "pve_event_14" : part));  // "Invite"
        if (isFree) return;
        mPlayerHead->SetPlayerInfo(member.Uid, member.PicVer);
        mTextName->SetText(AsTyped(member.Name));
        mLeader->SetActive(member.Uid == leader);
        mTextPower->SetText(
            Lang::GetString(Lang::PowerOf, ResourcePresentSpec::GetFormattedResourceString(member.Power)));
    }

private:
    void OnBind(Binder& node) override {
        node("mText", mText)("PlayerHead", mPlayerHead)("mPlayerInfo", mPlayerInfo);
        node("mPlayerInfo/Name/mTextName", mTextName)("mPlayerInfo/Name/mHotImageLeader", mLeader);
        node("mPlayerInfo/mTextPower", mTextPower)("mPlayerInfo/mLblInCopy", mLblInCopy);
        node("mButton", mButton, [this] { OnClick(); });
    }

    Ref<StyledText> mText, mTextName, mTextPower;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<Node> mPlayerInfo, mLeader, mLblInCopy;
    Ref<StyledButton> mButton;
};

}  // namespace

BigSmashTroopInfoView::BigSmashTroopInfoView() : mActivity(GetActivity<BigSmashActivity>()) {}

void BigSmashTroopInfoView::Open() {
    UIManager::CreateActionBarView<BigSmashTroopInfoView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BigSmashTroopInfoView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("pve_event_7"));  // "My troop"
}

void BigSmashTroopInfoView::OnBind(Binder& node) {
    node("mCheckPointNode", mCheckPointNode)("Top/mText1", mLblMembers)("mTableView", mTableView);
    node("Top/mBtnLv", mBtnStagesLeft, &BigSmashTroopInfoView::ShowStagesLeft);
    node("mNodeBtns/mBtnBottom1", mBtnDisband, [this] { mActivity->DeleteTroop(); });
    node("mNodeBtns/mBtnBottom2", mBtnFight, &BigSmashTroopInfoView::OnClickFight);
}

void BigSmashTroopInfoView::OnInitializeComponent() {
    mActivity->PanelChanged.Subscribe({this, &BigSmashTroopInfoView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

// The page doesn't wait for the reply, which only brings one more button.
void BigSmashTroopInfoView::AskForStagesLeft() {
    mBtnStagesLeft->SetActive(false);
    const auto onReply = [this](const SFSObject& reply) {
        if (!reply.ContainsKey("no_pass")) return;
        mBtnStagesLeft->SetActive(true);
        mStagesLeft.clear();
        for (const SFSValue& stage : reply.GetData("no_pass").Elements()) {
            if (!mStagesLeft.empty()) mStagesLeft += Lang::Comma();
            mStagesLeft += stage.ToUtfString();
        }
    };
    mActivity->Request("big.smash.user.info").Loading().Send({this, onReply});
}

void BigSmashTroopInfoView::ShowStagesLeft() const {
    if (mStagesLeft.empty())
        return GameHelpSpec::ShowHelpTips(Lang::GetString("pve_event_60"));    // "You have won all stages."
    GameHelpSpec::ShowHelpTips(Lang::GetString("pve_event_59", mStagesLeft));  // "Stages that you haven't won yet: {0}"
}

// ---- what it shows ----

void BigSmashTroopInfoView::RefreshView() {
    const BigSmashTroopModel* troop = mActivity->MyTroop();
    if (!troop) return Close();
    if (std::exchange(mStagesWon, troop->PointPass) != troop->PointPass) AskForStagesLeft();
    const int32_t places = mActivity->PanelModel.MaxMember;
    std::vector<BigSmashTroopMemberModel> members = troop->Members;
    members.resize(std::max<size_t>(members.size(), std::max(places, 0)));
    ShowCheckPoints();
    mLblMembers->SetText(Lang::GetString("pve_event_9", troop->Members.size(), places));  // "Members: {0}/{1}"
    ShowRows<BigSmashTroopInfoCell>(
        mTableView, members,
        [this, leader = troop->LeaderUid](BigSmashTroopInfoCell& row, const BigSmashTroopMemberModel& member) {
            row.OnClick = {this, [this, member] { OnClickMember(member); }};
            row.Binding(member, leader);
        });
    mBtnDisband->SetActive(troop->LeaderUid == Me().Uid);
    // "To the battlefield", "Fight"
    mBtnFight->SetButtonText(Lang::GetString(troop->InCopy ? "pve_event_43" : "pve_event_21"));
}

// Always shows ten stages, the present one among them, even if there are fewer.
void BigSmashTroopInfoView::ShowCheckPoints() {
    constexpr int32_t shown = 10;
    const BigSmashTroopModel& troop = *mActivity->MyTroop();
    const int32_t last = std::max(troop.PointTotal - 1, 0),
                  first = std::clamp(troop.PointPass, 0, last) / shown * shown;
    std::vector<CheckPoint> points;
    for (int32_t index = first; index < first + shown; ++index) points.push_back({index + 1, StateOf(index, troop)});
    ShowItems<BigSmashTroopInfoCheckPoint>(mCheckPointNode, points);
}

// ---- presses ----

void BigSmashTroopInfoView::OnClickFight() {
    const BigSmashTroopModel* troop = mActivity->MyTroop();
    if (!troop) return;
    if (troop->InCopy) return BigSmashActivity::MoveToCopy();
    if (troop->LeaderUid != Me().Uid) return ToastOf("pve_event_23");  // "Only the leader of your troop can do that."
    if (std::ssize(troop->Members) < mActivity->PanelModel.MinMember)
        return ToastOf("pve_event_22");  // "Your troop needs more members."
    if (troop->PointPass < troop->PointTotal) return mActivity->OpenFight();
    // "Your troop has won all stages. Begin anew with the first?"
    UIManager::CreateConfirmAlert(Lang::GetString("pve_event_51"), {mActivity, &BigSmashActivity::Restart});
}

void BigSmashTroopInfoView::OnClickMember(const BigSmashTroopMemberModel& member) {
    if (member.Uid.empty()) return mActivity->InviteMembers();
    member.Uid == Me().Uid ? mActivity->LeaveTroop() : mActivity->KickOutTroop(member);
}

}  // namespace BigSmash
