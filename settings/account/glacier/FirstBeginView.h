#pragma once
// What the publisher's accounts are good for, in four pages, before a player signs in for the first time on a device.

#include "ui/core/UIObject.h"

class ScrollArea;

namespace GlacierAccount {

class GAFirstBeginView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ClickNextTip();
    void ClickSkipOver();
    void ShowPage(int32_t index);
    void ScrollToIndex();

    int32_t mCurIndex = 0;
    bool mWasDragging = false, mIsSnapping = false;
    float mSnapTime = 0;  // seconds since a page began to glide into place
    Ref<ScrollArea> mGuideSCV;
    std::vector<Ref<AdvancedImage>> mGuideImg;
    std::vector<Ref<Node>> mToggles;  // the light of each page's lamp
};

}  // namespace GlacierAccount
