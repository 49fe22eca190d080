#include "player/heads/PlayerPicCtrl.h"

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "engine/io/Md5.h"
#include "engine/text/Utf.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "net/Command.h"
#include "net/NetConfig.h"
#include "player/PlayerCommands.h"
#include "player/PlayerSystem.h"
#include "player/heads/UploadUserHead.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

void PlayerPicCtrl::OnUnloaded() {
    Clear();
    CloseUploadView();
}

// ---- windows ----

// For his own head he must first know how its review stands.
void PlayerPicCtrl::ShowUploadView(const Ref<PlayerModel>& player) {
    if (player->Uid != mParentSystem.PlayerInfo.Uid) return DoShowUploadView(player);
    const Callback<> show(this, [this] { DoShowUploadView(&mParentSystem.PlayerInfo); });
    const auto ask = Make<GetPowerInfoCommand>(show);
    ask->ShowWaitingInterface = ask->LeadsOn = true;  // or the head would open after he has left
    ask->Send();
}

void PlayerPicCtrl::DoShowUploadView(const Ref<PlayerModel>& player) {
    CloseUploadView();
    const auto view = UIManager::CreateView<UploadUserHead>(ViewLayer::Popup, /*isFullScreen=*/true);
    view->SetData(player);
    mUploadView = view;
}

void PlayerPicCtrl::ShowDoUploadView() {
    const auto view = UIManager::CreateView<DoUploadUserHead>(ViewLayer::Popup, /*isFullScreen=*/true);
    mDoUploadUserHead = view;
}

void PlayerPicCtrl::UpdateUploadView() {
    if (const Ptr<UploadUserHead> view = Cast<UploadUserHead>(mUploadView); view && view->IsVisible())
        view->OnGetPicBack();
}

void PlayerPicCtrl::CloseUploadView() {
    for (const Ref<UIView>& view : {std::exchange(mDoUploadUserHead, nullptr), std::exchange(mUploadView, nullptr)})
        if (view) view->Close();
}

// ---- the upload ----

// The gateway's signature: its key, then the names, positions and values in the request below, in order of the names.
std::string PlayerPicCtrl::AuthKey(const std::string& uid, int32_t sequence) {
    return UpperAscii(Md5Text(Format("{0}data0commandNameuser/UploadPhotoTDparams0gameuid{1}photo_seq{2}",
                                     NetConfig::Instance().Secrets.HEAD_UPLOAD_KEY, uid, sequence)));
}

void PlayerPicCtrl::DoUpload(const std::string& jpeg, Callback<> onUpdated) {
    const std::string& uid = mParentSystem.PlayerInfo.Uid;
    // Stays below HeroHeads, where the versions of heroes begin.
    const int32_t sequence = mParentSystem.PlayerInfo.RecordPicVer % PlayerHeadSpec::HeroHeads + 1;
    // The server reads "photo_seq" as a text, "gameuid" as a number.
    const std::string data = R"({"data":[{"commandName":"user/UploadPhotoTD","params":[{"photo_seq":")" +
                             std::to_string(sequence) + R"(","gameuid":)" + uid + R"(}]}],"authkey":")" +
                             AuthKey(uid, sequence) + R"("})";
    WebRequest request{.url = NetConfig::Instance().HeadUploadServer.URL, .post = true};
    SetParts(request, {{"data", data}, {"file", jpeg, "file", "image/jpg"}});
    mRequest = WebExchange(std::move(request));
    mIsUploading = true;
    // Poll gets a copy, as it may end the timer and this callback with it.
    mPolling = Timer::EveryFrame({this, [this, onUpdated] { Poll(Callback<>(onUpdated)); }});
}

void PlayerPicCtrl::Poll(const Callback<>& onUpdated) {
    if (!Systems().Login()->LoginPassed()) return Clear();
    if (!mRequest.IsDone()) return;
    const bool isAccepted = mRequest.Reply().error.empty() && mRequest.Reply().status < 400;
    if (isAccepted) DoUpdatePicCommand(onUpdated);
    // "Your picture was sent.", "Your picture couldn't be sent. Please try again."
    UIManager::CreateToast(isAccepted ? Lang::GetString(4100003) : Lang::GetString(4100004));
    Clear();
}

void PlayerPicCtrl::Clear() {
    mIsUploading = false;
    mRequest = {};
    mPolling.Dispose();
}

void PlayerPicCtrl::DoUpdatePicCommand(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        CurrentPlayerModel& player = mParentSystem.PlayerInfo;
        reply.Take("nextUpdateTime", player.PicNextUpdateTime).Take("state", player.PicVerState);
        reply.Take("picVer", player.PicVer).Take("recordPicVer", player.RecordPicVer);
        if (reply.ContainsKey("picVer")) ToastOf(105771);  // "Your new picture is here."
        callback();
    };
    Command("user.update.picVer").Waiting().Send({this, onReply});
}
