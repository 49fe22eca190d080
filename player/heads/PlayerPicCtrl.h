#pragma once
// A picture of the player's own as his head: it is posted to a gateway, and the game server then tells its version.

#include "app/KelBaseSystem.h"
#include "engine/net/Web.h"
#include "ui/core/UIView.h"

class PlayerModel;
class PlayerSystem;

class PlayerPicCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void ShowUploadView(const Ref<PlayerModel>& player);  // his head, enlarged
    void ShowDoUploadView();                              // camera or album
    void UpdateUploadView();
    void CloseUploadView();

    bool IsUploading() const { return mIsUploading; }
    void DoUpload(const std::string& jpeg, Callback<> onUpdated);
    void DoUpdatePicCommand(Callback<> callback);  // asks for the version and the review's state
    static std::string AuthKey(const std::string& uid, int32_t sequence);

private:
    void OnUnloaded() override;
    void DoShowUploadView(const Ref<PlayerModel>& player);
    void Poll(const Callback<>& onUpdated);
    void Clear();

    Ref<UIView> mUploadView, mDoUploadUserHead;
    WebExchange mRequest;
    SerialDisposable mPolling;
    bool mIsUploading = false;
};
