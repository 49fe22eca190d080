/*
 * Shows the recall event in two contents: his own code with the share reward and the friends it
 * brought, and a field for the code of the friend who called him. The page keeps no copy of the
 * state; each PanelChanged runs RefreshView, which fills both contents from PanelModel. A friend's
 * code takes several steps: OnClickConfirmCode has it checked, OnCheckCode asks whether the name
 * is right, and only his consent sends it to be bound.
 */
#include "activities/returning/recallfriend/ActivityRecallFriendView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/recallfriend/ActivityRecallFriend.h"
#include "engine/device/Device.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace RecallFriend {

namespace {

// A player without a name has the default head; an empty id would keep the last one.
void ShowHead(UIPlayerHead& head, const UserInfoModel& user) {
    // One test picks both values, so that the id and the picture version belong together.
    const bool isKnown = !user.Name.empty();
    head.SetPlayerInfo(isKnown ? user.Uid : "0", isKnown ? user.PicVer : -1);
}

class ActivityRecallFriendCell : public UIItem {
public:
    void Binding(const Ref<ActivityRecallCellModel>& data) {
        // Kept for the two buttons, whose handlers read it at the press and so act on the friend
        // bound last.
        mFriend = data;
        mPlayerName->SetText(AsTyped(data->UserInfo.Name));
        ShowHead(*mPlayerHead, data->UserInfo);
        mRewards->SetRewards(data->Rewards, /*side=*/80, /*maxCount=*/3);
        // The current count is green once the target is reached and red before: 3 of 3 is green, 2
        // of 3 is red.
        mProgress->SetText(Format("<color=#B1FFAEFF>{0}</color><color={1}> {2} </color><color=#B1FFAEFF>/ {3}</color>",
                                  Lang::GetString("recall_progress"), data->IsDone() ? "#00FF00FF" : "#FF0000FF",
                                  data->CurTaskCount, data->TargetTaskCount));
        // Off before the target is reached and again after the claim; the label below tells the
        // two apart.
        mClaimButton->SetInteractable(data->CanReceive());
        mClaimButton->SetButtonText(data->IsGet ? Lang::GetString("L00005") : Lang::GetString(Lang::Get));  // "Claimed"
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mPlayerHead)("Texts/mPlayerName", mPlayerName)("Texts/mProgress", mProgress);
        node("Texts/mRewardNode", mRewards)("Buttons/mReceiveBtn", mClaimButton, [this] {
            // A friend without an id can't be named to the server, so the press does nothing; the
            // chat button keeps the same rule.
            if (!mFriend->UId.empty()) GetActivity<ActivityRecallFriend>()->CmdGetReward(mFriend->UId);
        });
        node("Buttons/mChatBtn", [this] {
            if (!mFriend->UId.empty()) Systems().Chat()->ShowPrivateChatRoom(mFriend->UId);
        });
    }

    Ref<ActivityRecallCellModel> mFriend;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mPlayerName, mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
};

}  // namespace

ActivityRecallFriendView::ActivityRecallFriendView() : mActivity(GetActivity<ActivityRecallFriend>()) {}

void ActivityRecallFriendView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent1", mOwnCodeTab)("mContent2", mFriendCodeTab);
    node("mContent1/mShareNode/Code/mShareTxt", mShareCode)("mContent1/mShareNode/Code/mConfirmBtn", [this] {
        // Copies the bare code, while Share copies a whole invitation with the address.
        Device::SetClipboard(mActivity->PanelModel.ShareCode);
        ToastOf(105078, mActivity->PanelModel.ShareCode);  // ""{0}" is copied."
    });
    node("mContent1/mShareNode/Share/mShareReward", mShareReward)("mContent1/mShareNode/Share/mRewardNode", mRewards);
    node("mContent1/mShareNode/Share/mShareBtn", [this] { mActivity->Share(); });
    node("mContent1/mFriendNode", mFriends)("mContent1/mTips", mEmptyHint);
    node("mContent2/mConfirmNode/PlayerHead", mPlayerHead)("mContent2/mConfirmNode/mPlayerName", mPlayerName);
    node("mContent2/mConfirmNode/mConfirmInput", mInput);
    node("mContent2/mConfirmNode/mConfirmBtn1", mConfirmButton, &ActivityRecallFriendView::OnClickConfirmCode);
}

void ActivityRecallFriendView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString(165722), Lang::GetString(165723)});  // "My code", "A friend's code"
    mTabs->onTabChanged.AddListener({this, &ActivityRecallFriendView::ShowTab});
    // Hidden until a reply says that he may enter a friend's code. Until then his own code is the
    // content to show, so ShowTab is called directly.
    mTabs->SetActive(false);
    ShowTab(OwnCode);
    // Subscribed before the request below, so that its reply finds a listener.
    mActivity->PanelChanged.Subscribe({this, &ActivityRecallFriendView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetPanel();
}

void ActivityRecallFriendView::ShowTab(int32_t tab) {
    // Any tab but FriendsCode shows his own code, so one content is visible at a time.
    mOwnCodeTab->SetActive(tab != FriendsCode);
    mFriendCodeTab->SetActive(tab == FriendsCode);
}

// Can run at any moment while the page is open, also while he is on the other tab, so it leaves
// the selected tab and a half-typed code alone.
void ActivityRecallFriendView::RefreshView() {
    const ActivityRecallPanelModel& model = mActivity->PanelModel;
    mTabs->SetActive(model.IsShowBackflow);
    mShareCode->SetText(model.ShareCode);
    // Only the first time is rewarded. "For sharing it:"
    mShareReward->SetText(model.IsShared ? "" : Lang::GetString("recall_share_reward"));
    // The empty list takes away the rewards shown before the first share.
    mRewards->SetRewards(model.IsShared ? ItemPresenterInfoList() : model.ShareRewards, /*side=*/72, /*maxCount=*/4);
    ShowRows<ActivityRecallFriendCell>(mFriends, model.CellModels);
    mEmptyHint->SetActive(model.CellModels.empty());
    ShowFriend();
}

void ActivityRecallFriendView::ShowFriend() {
    const ActivityRecallPanelModel& model = mActivity->PanelModel;
    ShowHead(*mPlayerHead, model.UserInfo);
    mPlayerName->SetText(AsTyped(model.UserInfo.Name));
    if (model.IsBind) mInput->SetText(model.ShareCode2);  // otherwise he may be typing one
    // Once he is bound, the field and the button both go off, so no second code can be entered
    // here.
    mInput->SetInteractable(!model.IsBind);
    mConfirmButton->SetInteractable(!model.IsBind);
}

// ---- a friend's code ----

void ActivityRecallFriendView::OnClickConfirmCode() {
    // Only spaces and tabs count as blank. Such a text, or an empty one, gets the same alert as an
    // unknown code, without a request; any other is sent just as it was typed.
    const bool isBlank = mInput->GetText().find_first_not_of(" \t") == std::string::npos;
    if (isBlank) return OnCheckCode(ActivityRecallFriend::Unknown, /*name=*/"");
    mActivity->CmdCheckUser(mInput->GetText(), {this, &ActivityRecallFriendView::OnCheckCode});
}

void ActivityRecallFriendView::OnCheckCode(int32_t result, const std::string& name) {
    // "Nobody has this code."
    if (result == ActivityRecallFriend::Unknown) UIManager::CreateConfirmAlert(Lang::GetString("recall_invite_15"));
    // "This code can't be used here."
    if (result == ActivityRecallFriend::Refused) UIManager::CreateConfirmAlert(Lang::GetString("recall_invite_16"));
    // Unknown and Refused have shown their alerts by now. Any other result but Known ends here
    // without one.
    if (result != ActivityRecallFriend::Known) return;
    const auto bind = [this] {
        // The field is read when he agrees, not when the code was checked, so it must keep its
        // text while the question is open. ShowFriend leaves it alone as long as he isn't bound.
        mActivity->CmdSendConfirmCode(mInput->GetText(), {this, &ActivityRecallFriendView::OnBound});
    };
    // "Did {0} call you back?"
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("recall_invite_10", AsTyped(name)), {this, bind});
}

void ActivityRecallFriendView::OnBound() {
    mActivity->CmdGetPanel();     // the reply to the code needn't contain the whole page
    ToastOf("recall_invite_17");  // "The code counts. Your friend will be glad!"
}

}  // namespace RecallFriend
