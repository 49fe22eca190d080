/*
 * Holds the state of the recall event and sends its requests. The replies to the panel, claim and
 * code requests go through OnData, which updates PanelModel, then the red dot, and raises
 * PanelChanged last. The reply to sharing sets only IsShared and takes those last two steps
 * itself. Checking a code changes nothing here; CmdSendConfirmCode is what binds the player.
 */
#include "activities/returning/recallfriend/ActivityRecallFriend.h"

#include "activities/returning/recallfriend/ActivityRecallFriendView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformShareHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/device/Device.h"
#include "login/session/SessionSystem.h"
#include "ui/alerts/ToastOf.h"

namespace RecallFriend {

ACTIVITY_MAKER(ActivityRecallFriend, ActivityRecallFriendView)

namespace {

// Without the record, the user keeps what he had.
void TakeUser(const SFSObject& data, UserInfoModel& user) {
    if (const SFSObject record = data.GetSFSObject("user_info")) user.ParseFrom(record);
}

}  // namespace

void ActivityRecallCellModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", UId).Take("c_n", CurTaskCount).Take("a_n", TargetTaskCount).TakeFlag("r_s", IsGet);
    TakeUser(data, UserInfo);
    if (data.ContainsKey("rwd")) Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

void ActivityRecallPanelModel::ParseFrom(const SFSObject& data) {
    data.Take("code", ShareCode)
        .Take("u_info", CellModels)
        .TakeFlag("f_s", IsShared)
        .TakeFlag("display", IsShowBackflow);
    // A reply without this key leaves the share rewards as they were instead of clearing them.
    if (data.ContainsKey("s_rwd")) ShareRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("s_rwd"));
    if (const SFSObject caller = data.GetSFSObject("mc")) {
        // Inside "mc" the key "code" means the friend's code, so it goes to ShareCode2 and his own
        // ShareCode stays.
        caller.TakeFlag("e_s", IsBind).Take("code", ShareCode2);
        TakeUser(caller, UserInfo);
    }
}

void ActivityRecallFriend::OnAddPushCommandHandler() { AddNewsHandler("push.veteran.call.back.bulb"); }

void ActivityRecallFriend::OnData(const SFSObject& reply) {
    PanelModel.ParseFrom(reply);
    ShowRedPoint();
    PanelChanged.OnNext();
}

void ActivityRecallFriend::ShowRedPoint() {
    // Lit until the first share is rewarded, and after that while a friend's reward can be
    // claimed. Once he has shared, an unclaimed friend at 3 of 3 lights it, and one at 2 of 3
    // doesn't.
    BoolNotify().SetValue(!PanelModel.IsShared ||
                          std::ranges::any_of(PanelModel.CellModels, &ActivityRecallCellModel::CanReceive));
}

void ActivityRecallFriend::CmdGetPanel() {
    Request("veteran.call.back.panel.get").Loading().Send({this, &ActivityRecallFriend::OnData});
}

void ActivityRecallFriend::Share() {
    const std::string address = Systems().Session()->LoginSessioner().DownloadUrl;
    // "Come back and play with me! {0} My code: {1}"
    Device::SetClipboard(Lang::GetString("recall_invite_04", address, PanelModel.ShareCode));
    ToastOf("recall_invitation_copied");  // on devices that can't share, he sends it himself
    const auto onShared = [this] {
        // Asked when the share reports back, so once the first has been rewarded, later ones send
        // no request.
        if (!PanelModel.IsShared) CmdShare();
    };
    if (const auto platform = PlatformShareHelper::Instance().GetSharePlatform(EnumSharePlatform::Facebook))
        platform->ShareContentWithUrl(Lang::GetString("recall_share_title"),
                                      Lang::GetString("recall_share_content", PanelModel.ShareCode), address,
                                      /*photoUrl=*/"", {this, onShared});
}

void ActivityRecallFriend::CmdShare() {
    const auto onRewarded = [this](const SFSObject&) {
        // This reply isn't read as a panel, so the flag is set here. It must come before
        // ShowRedPoint, which reads it.
        PanelModel.IsShared = true;
        ShowRedPoint();
        PanelChanged.OnNext();
    };
    Request("veteran.call.back.share")
        .Waiting()
        .Send(Rewarding("rwd", {this, onRewarded}, EnumRewardAlertType::ShowRewardList));
}

void ActivityRecallFriend::CmdGetReward(const std::string& uid) {
    // The reply is read as a panel, so the claimed friend's IsGet comes from the server and isn't
    // set here.
    Request("veteran.call.back.rewarded")
        .PutUtfString("uid", uid)
        .Waiting()
        .Send(Rewarding("rwd", {this, &ActivityRecallFriend::OnData}, EnumRewardAlertType::ShowRewardList));
}

void ActivityRecallFriend::CmdCheckUser(const std::string& code, Callback<int32_t, std::string> onDone) {
    // The lambda holds its own copy of onDone, because the reply comes after this method has
    // returned.
    const auto onPlayer = [onDone](const SFSObject& reply) {
        onDone(reply.EnsureGetInt("s"), reply.EnsureGetUtfString("name"));
    };
    Request("come.back.enter.code.check").PutUtfString("code", code).LeadsOn().Send({this, onPlayer});
}

void ActivityRecallFriend::CmdSendConfirmCode(const std::string& code, Callback<> onDone) {
    const auto onConfirmed = [this, onDone](const SFSObject& reply) {
        // Set before OnData, so that subscribers to PanelChanged see him as bound even if the
        // reply has no "mc". onDone comes last, when the page has already been refreshed.
        PanelModel.IsBind = true;
        OnData(reply);
        onDone();
    };
    Request("veteran.come.back.code.enter").PutUtfString("code", code).Waiting().Send({this, onConfirmed});
}

std::string ActivityRecallFriend::GetTipStr() { return Lang::GetString("recall_invite_02"); }  // "Give your code to..."

}  // namespace RecallFriend
