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
    int32_t Number = 0;
    enum { Ahead, Current, Passed } State = Ahead;
};

class BigSmashTroopInfoCheckPoint : public UIItem {
public:
    void Binding(const CheckPoint& point) {
        constexpr const char* pictures[] = {"bigsmash_checkpoint_3", "bigsmash_checkpoint_2", "bigsmash_checkpoint_1"};
        mHotImage->SetHotImageId(pictures[point.State]);
        mImageLock->SetActive(point.State == CheckPoint::Ahead);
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
        // "Invite", "Leave", "Dismiss"
        mButton->SetButtonText(Lang::GetString(isFree ? "pve_event_14" : isSelf ? "pve_event_11" : "pve_event_12"));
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
    node("mCheckPointNode", mCheckPointNode)("Top/mText1", mText1)("mTableView", mTableView);
    node("Top/mBtnLv", mBtnLv, [this] {
        // "Stages that you haven't won yet: {0}"
        GameHelpSpec::ShowHelpTips(mUnFinishedStage.empty()
                                       ? Lang::GetString("pve_event_60")  // "You have won all stages."
                                       : Lang::GetString("pve_event_59", mUnFinishedStage));
    });
    node("mNodeBtns/mBtnBottom1", mBtnBottom1, [this] { mActivity->DeleteTroop(); });
    node("mNodeBtns/mBtnBottom2", mBtnBottom2, &BigSmashTroopInfoView::BtnBottom2Click);
}

void BigSmashTroopInfoView::OnInitializeComponent() {
    mActivity->PanelChanged.Subscribe({this, &BigSmashTroopInfoView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

// Nothing waits for the reply: it only brings one more button. Allies may win a stage while the page is open.
void BigSmashTroopInfoView::GetUnFinishedStage() {
    mBtnLv->SetActive(false);
    const auto onReply = [this](const SFSObject& reply) {
        if (!reply.ContainsKey("no_pass")) return;
        mBtnLv->SetActive(true);
        mUnFinishedStage.clear();
        for (const SFSValue& stage : reply.GetData("no_pass").Elements()) {
            if (!mUnFinishedStage.empty()) mUnFinishedStage += Lang::Comma();
            mUnFinishedStage += stage.ToUtfString();
        }
    };
    mActivity->Request("big.smash.user.info").Loading().Send({this, onReply});
}

// ---- what it shows ----

void BigSmashTroopInfoView::RefreshView() {
    const BigSmashTroopModel* troop = mActivity->MyTroop();
    if (!troop) return Close();
    if (std::exchange(mPointPass, troop->PointPass) != troop->PointPass) GetUnFinishedStage();
    const int32_t places = mActivity->PanelModel.MaxMember;
    std::vector<BigSmashTroopMemberModel> members = troop->Members;
    members.resize(std::max<size_t>(members.size(), std::max(places, 0)));
    ShowCheckPoints();
    mText1->SetText(Lang::GetString("pve_event_9", troop->Members.size(), places));  // "Members: {0}/{1}"
    ShowRows<BigSmashTroopInfoCell>(
        mTableView, members,
        [this, leader = troop->LeaderUid](BigSmashTroopInfoCell& row, const BigSmashTroopMemberModel& member) {
            row.OnClick = {this, [this, member] { CellClickCallBack(member); }};
            row.Binding(member, leader);
        });
    mBtnBottom1->SetActive(troop->LeaderUid == Me().Uid);
    // "To the battlefield", "Fight"
    mBtnBottom2->SetButtonText(Lang::GetString(troop->InCopy ? "pve_event_43" : "pve_event_21"));
}

// Always shows ten stages, the present one among them, even if there are fewer.
void BigSmashTroopInfoView::ShowCheckPoints() {
    constexpr int32_t shown = 10;
    const BigSmashTroopModel& troop = *mActivity->MyTroop();
    const int32_t last = std::max(troop.PointTotal - 1, 0),
                  first = std::clamp(troop.PointPass, 0, last) / shown * shown;
    std::vector<CheckPoint> points;
    for (int32_t index = first; index < first + shown; ++index)
        points.push_back({index + 1, index < troop.PointPass    ? CheckPoint::Passed
                                     : index == troop.PointPass ? CheckPoint::Current
                                                                : CheckPoint::Ahead});
    ShowItems<BigSmashTroopInfoCheckPoint>(mCheckPointNode, points);
}

// ---- what he does ----

void BigSmashTroopInfoView::BtnBottom2Click() {
    const BigSmashTroopModel* troop = mActivity->MyTroop();
    if (!troop) return;
    if (troop->InCopy) return BigSmashActivity::MoveToCopy();
    if (troop->LeaderUid != Me().Uid) return ToastOf("pve_event_23");  // "Only the leader of your troop can do that."
    // "Your troop needs more members."
    if (std::ssize(troop->Members) < mActivity->PanelModel.MinMember) return ToastOf("pve_event_22");
    if (troop->PointPass < troop->PointTotal) return mActivity->OpenFight();
    // "Your troop has won all stages. Begin anew with the first?"
    UIManager::CreateConfirmAlert(Lang::GetString("pve_event_51"), {mActivity, &BigSmashActivity::Restart});
}

void BigSmashTroopInfoView::CellClickCallBack(const BigSmashTroopMemberModel& member) {
    if (member.Uid.empty()) return mActivity->InviteMembers();
    member.Uid == Me().Uid ? mActivity->LeaveTroop() : mActivity->KickOutTroop(member);
}

}  // namespace BigSmash
