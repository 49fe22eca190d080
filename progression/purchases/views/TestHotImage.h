#pragma once
// Downloaded pictures of the shop in a list, for developers.

#include "ui/bars/UIActionBarBaseView.h"

class TestHotImage : public UIActionBarBaseView {
protected:
    void OnBind(Binder& node) override { node("mInfoList", mInfoListScroll); }

private:
    Ref<Node> mInfoListScroll;  // always empty
};
