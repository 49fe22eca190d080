#pragma once
// An empty list, opened from the developers' tools.

#include "ui/bars/UIActionBarBaseView.h"

class TestHotImage : public UIActionBarBaseView {
protected:
    void OnBind(Binder& node) override { node("mInfoList", mInfoListScroll); }

private:
    Ref<Node> mInfoListScroll;
};
