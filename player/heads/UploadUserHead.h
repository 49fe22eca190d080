/*
 * Declares two views that share no state: one is set up with a player's data and can be told that
 * a picture has come back, the other asks for an image source and receives the chosen path.
 */
#pragma once
// A player's head, enlarged. Under his own he finds the ways to another.

#include "ui/core/UIView.h"

class PlayerModel;

class UploadUserHead : public UIView {
public:
    void SetData(const Ref<PlayerModel>& player);
    void OnGetPicBack();

private:
    void OnBind(Binder& node) override;
    void UpdateUploadButton(bool isInit);
    void OnClickUpload();

    Ref<PlayerModel> mPlayerModel;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledButton> mUploadButton;
    Ref<Node> mHeroIconButton;
    Ref<CountdownLabel> mTimer;
};

// Camera or album.
class DoUploadUserHead : public UIView {
public:
    bool OnKeyBack() override;

private:
    using Source = void (*)(Callback<std::string>);

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    // A Source is a plain function pointer, so a lambda with captures can't be passed here.
    void Ask(const char* confirmedKey, const std::string& notice, Source source);
    void OnUploadUserHeadImage(const std::string& path);
    void CloseSelf();

    Ref<StyledText> mTip;
};
