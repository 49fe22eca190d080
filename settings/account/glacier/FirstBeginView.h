#pragma once
// What the publisher's accounts are good for, in four pages, before a player signs in for the first time on a device.

#include "ui/core/UIObject.h"

class ScrollArea;

namespace GlacierAccount {

class GAFirstBeginView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void GoOn();
    void EndGuide();
    void ShowPage(int32_t index);
    void GlideToPage();

    int32_t mPage = 0;
    bool mWasDragging = false, mIsGliding = false;
    float mGlideSeconds = 0;  // since the page began to glide into place
    Ref<ScrollArea> mScroll;
    std::vector<Ref<AdvancedImage>> mPictures;
    std::vector<Ref<Node>> mLamps;  // the light of each page's lamp
};

}  // namespace GlacierAccount
